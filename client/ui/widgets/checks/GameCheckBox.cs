/*
 * Wraps the Toggle that OnInit finds and keeps two separate paths: change handlers hang on the
 * toggle's Changed through ControlHandlers, while a tap goes from the pointer listener to OnClick
 * and on to clickAction. Without a Toggle the state properties read false, and writes and change
 * handlers are dropped. Subclasses register Invert as a click handler.
 */
using Stage;
using static BrixGame.EventTriggerListener;

namespace BrixGame;

/// <summary>A check box with its sound.</summary>
[Wraps(typeof(Toggle))]
[ForScripts]
public class GameCheckBox : GameTextComponent
{
    protected Toggle? tog;

    private ControlHandlers<bool>? changed;
    private VoidDelegate? clickAction;
    private LazyImageLoader? _lazyLoader;

    public virtual bool Checked
    {
        get => tog?.IsOn ?? false;
        set => tog?.IsOn = value;
    }

    /// <summary>Whether the box can be operated.</summary>
    public bool Enabled
    {
        get => tog?.IsInteractable ?? false;
        set => tog?.IsInteractable = value;
    }

    /// <summary>Whether the toggle itself is at work.</summary>
    public bool Activated
    {
        get => tog?.Enabled ?? false;
        set => tog?.Enabled = value;
    }

    /// <summary>What loads the picture of the tick.</summary>
    public LazyImageLoader? LazyLoader => _lazyLoader ??= tog?.Checkmark?.Get<LazyImageLoader>();

    /// <summary>
    /// Does nothing before OnInit, which creates the handler list.
    /// </summary>
    public void AddChangeCallBack(Action<bool> callback) => changed?.Add(callback);

    public void RemoveChangeCallBack(Action<bool> callback) => changed?.Remove(callback);

    public override void AddClickCallBack(VoidDelegate callback)
    {
        PointerListener(asOwner: true).onClick = OnClick;
        // Removing first keeps a callback that is added twice from running twice per tap; it moves
        // to the end instead.
        clickAction -= callback;
        clickAction += callback;
    }

    public override void RemoveClickCallBack(VoidDelegate callback) => clickAction -= callback;

    public void OnClick(SceneObject go)
    {
        // With no click handler the tap is silent, too.
        if (tog is not { IsInteractable: true } || clickAction is null)
            return;
        PlaySound(GameConst.ClickToggleSoundName);
        Chains.Call(clickAction, sceneObject);
    }

    public override void Dispose()
    {
        base.Dispose();
        changed?.Leave();
    }

    internal override void ReturnToScreen()
    {
        base.ReturnToScreen();
        changed?.Return();
    }

    protected override void OnInit()
    {
        base.OnInit();
        tog = GetComponent<Toggle>();
        changed = tog is null ? null : new ControlHandlers<bool>(tog.Changed);
    }

    /// <summary>Turns the box over, unless the tap has done that by itself.</summary>
    protected void Invert()
    {
        // A toggle on this very object has already turned over with the tap, so a second turn
        // would undo it. Writing IsOn directly bypasses an overridden Checked setter.
        if (tog is { } toggle && toggle.SceneObject != sceneObject)
            toggle.IsOn = !toggle.IsOn;
    }
}
