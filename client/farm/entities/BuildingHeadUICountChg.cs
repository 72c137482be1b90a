using Utils;

namespace BrixGame;

/// <summary>A picture with a number that rises over a thing on the farm and fades.</summary>
[ForScripts]
public class BuildingHeadUICountChg : GameUIComponent
{
    private GameImage? _Image;
    private GameLabel? _Count;
    private TweenGroup? tweenGroup;
    private long objectId = -1;

    public virtual void PlayTween() => tweenGroup?.ResetAndPlayForward();

    public virtual void SetShowInfo(string IconName, string count)
    {
        _Image?.Sprite = IconName;
        _Count?.Text = count;
    }

    /// <summary>Sets the one thing that happens when the widget has played.</summary>
    public virtual void SetPlayEndAction(Action? action) => tweenGroup?.TweenPlayEndAction = action;

    /// <summary>Lets the widget go by itself when it has played.</summary>
    /// <param name="id">The owner under whom it is registered.</param>
    public void SetReleaseSelf(long id)
    {
        objectId = id;
        if (tweenGroup is null)
            return;

        tweenGroup.TweenPlayEndAction -= ReleaseSelf;
        tweenGroup.TweenPlayEndAction += ReleaseSelf;
    }

    public void ReleaseSelf() => Functions.UI.FreeHeadUIComponent.SafeInvoke(objectId, this);

    protected override void OnInit()
    {
        base.OnInit();
        _Image = Make<GameImage>("Image");
        _Count = Make<GameLabel>("Image:Text");
        if (_Image is not null && BrixGUITools.GetTweenGroupByIndex(_Image.sceneObject!, 0) is { Tweens.Count: > 0 } group)
            tweenGroup = group;
    }
}
