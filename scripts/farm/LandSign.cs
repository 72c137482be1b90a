/*
 * Hangs a label with the required level over a piece of land, reusing a free label if the UI has
 * one and otherwise loading the template. The load may end after Dispose, so Receive checks isGone
 * before it hangs anything.
 */
using Stage;

namespace BrixGame;

/// <summary>The sign over a piece of land in the mist: from which level it can be had.</summary>
public sealed class LandSign
{
    private const string Template = "Head-UnLockAreaHeadUI";

    private readonly Obstacle land;
    private readonly int level;
    private UnLockAreaHeadUI? label;
    private bool isGone;

    public LandSign(Obstacle land, int level)
    {
        (this.land, this.level) = (land, level);
        if (Functions.UI.GetHeadUI.SafeInvoke(typeof(UnLockAreaHeadUI)) is UnLockAreaHeadUI free)
            Hang(free);
        else
            DisplayObjCacheMgr.Instance.GetOrLoadAsset(Template, Receive);
    }

    public void Dispose()
    {
        isGone = true;
        // The label is still null while the template loads; Receive then releases the asset
        // itself.
        if (label is not null)
            Functions.UI.FreeHeadUIComponent.SafeInvoke(land.ObjectId, label);
    }

    private void Receive(string name, StageObject? loaded)
    {
        // A load that yields something other than a SceneObject is released too, and the land
        // stays without a sign.
        if (isGone || loaded is not SceneObject sign)
            DisplayObjCacheMgr.Instance.ReleaseAsset(name, loaded);
        else
            Hang(GameUIComponent.Make<UnLockAreaHeadUI>(sign, null, null)!);
    }

    private void Hang(UnLockAreaHeadUI free)
    {
        label = free;
        label.SetInfo(level);
        Functions.UI.ManageHeadUI.SafeInvoke(new HeadUIConfig
        {
            ActorID = land.ObjectId,
            BindPoint = land.DisplayObj!.Transform,
            TemplateType = typeof(UnLockAreaHeadUI),
            UiCommpoent = label,
            HeadLayer = HeadLayer.Low,
        });
    }
}
