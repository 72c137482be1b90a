using Stage;

namespace BrixGame;

/// <summary>Base of what poses a button while a finger is over it or presses it, and brings it back to rest.</summary>
public abstract class ButtonFeedback<T> : Behaviour, IEnterHandler, IExitHandler, IPressHandler, IReleaseHandler
{
    /// <summary>What is posed; the button itself if none is set.</summary>
    public Transform? tweenTarget;

    /// <summary>Seconds from one pose to the next.</summary>
    public float duration = 0.2f;

    private UITweener? tween;
    private T rest = default!;
    private bool mStarted;

    protected SceneObject Target => tweenTarget!.SceneObject;

    /// <summary>The target's present pose.</summary>
    protected abstract T Now { get; set; }

    private T Rest
    {
        get
        {
            if (!mStarted)
            {
                mStarted = true;
                tweenTarget ??= Transform;
                rest = Now;
            }

            return rest;
        }
    }

    public void OnEnter(PointerEvent e) => Pose(Hovered(Rest));

    public void OnExit(PointerEvent e) => Pose(Rest);

    public void OnPress(PointerEvent e) => Pose(Pressed(Rest));

    public void OnRelease(PointerEvent e) => Pose(Rest);

    protected override void OnStart() => _ = Rest;

    protected override void OnDisable()
    {
        if (!tween || !tweenTarget)
            return;
        tween!.Enabled = false;
        Now = rest;
    }

    protected abstract T Hovered(T rest);

    protected abstract T Pressed(T rest);

    /// <summary>Starts the way to a pose.</summary>
    protected abstract UITweener MoveTo(T pose);

    private void Pose(T pose)
    {
        tween = MoveTo(pose);
        tween.easeType = EaseType.linear;
    }
}
