using Stage;

namespace BrixGame;

/// <summary>Base of what poses a button while a finger is over it or presses it, and brings it back to rest.</summary>
/// <remarks>Its rest is where a gesture finds it: by then it has been laid out, and its opening animation has ended.</remarks>
public abstract class ButtonFeedback<T> : Behaviour, IEnterHandler, IExitHandler, IPressHandler, IReleaseHandler
{
    /// <summary>What is posed; the button itself if none is set.</summary>
    public Transform? tweenTarget;

    /// <summary>Seconds from one pose to the next.</summary>
    public float duration = 0.2f;

    private UITweener? tween;
    private T rest = default!;
    private bool isAway;

    protected SceneObject Target => (tweenTarget ??= Transform).SceneObject;

    /// <summary>The target's present pose.</summary>
    protected abstract T Now { get; set; }

    private bool IsMoving => tween is { IsDestroyed: false, Enabled: true };

    public void OnEnter(PointerEvent e) => Leave(Hovered);

    public void OnExit(PointerEvent e) => Return();

    public void OnPress(PointerEvent e) => Leave(Pressed);

    public void OnRelease(PointerEvent e) => Return();

    protected override void OnDisable()
    {
        if ((!isAway && !IsMoving) || Target.IsDestroyed)
            return;
        tween?.Enabled = isAway = false;
        Now = rest;
    }

    protected abstract T Hovered(T rest);

    protected abstract T Pressed(T rest);

    /// <summary>Starts the way to a pose.</summary>
    protected abstract UITweener MoveTo(T pose);

    private void Leave(Func<T, T> pose)
    {
        if (!isAway && !IsMoving)
        {
            if (UITweener.ShowsOrHides(Target))
                return;
            rest = Now;
        }

        isAway = true;
        Pose(pose(rest));
    }

    private void Return()
    {
        if (isAway)
            Pose(rest);
        isAway = false;
    }

    private void Pose(T pose)
    {
        tween = MoveTo(pose);
        tween.easeType = EaseType.linear;
    }
}
