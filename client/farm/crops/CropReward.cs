/*
 * Hides its own picture from the start of a drag until the panel calls OnDragEndShow; meanwhile
 * the panel's floating copy is what the player sees. The swing sounds on touch, before any drag.
 */
using Stage;

namespace BrixGame;

/// <summary>The sickle on its tray.</summary>
[ForScripts]
public class CropReward : DragItem
{
    private const string SwingSound = "scene_sound_harvest _01.wav";

    private GameImage? image;

    /// <summary>
    /// Empty, so the widget itself takes the drags.
    /// </summary>
    protected override string DragStr => "";

    public override void OnDragEndShow() => image!.Visible = true;

    public override void CopyFrom(DragItem? item)
    {
    }

    protected override void OnInit()
    {
        base.OnInit();
        image = Make<GameImage>("gongju");
        AddPressDownCallBack(OnTouchDown);
    }

    protected override void OnDragStart(SceneObject go, PointerEvent e)
    {
        image!.Visible = false;
        base.OnDragStart(go, e);
    }

    private void OnTouchDown(SceneObject go) => GameSoundMod.AddSound(SwingSound);
}
