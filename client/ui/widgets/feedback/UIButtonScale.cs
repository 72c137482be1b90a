using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Scales a button while it is pressed.</summary>
public class UIButtonScale : Behaviour, IPressHandler, IReleaseHandler
{
    /// <summary>What is scaled; the button itself if none is set.</summary>
    public Transform? tweenTarget;

    /// <summary>The button that must be switched on for anything to happen.</summary>
    public Button? button;

    public Vector3 hover = Vector3.One;

    public Vector3 pressed = new(1.2f);

    public Vector3 normal = Vector3.One;

    /// <summary>Seconds that a change takes.</summary>
    public float duration = 0.2f;

    private TweenScale? cacheTweenScale;
    private Vector3 mScale = Vector3.One;
    private bool isPressed;

    private bool IsMoving => cacheTweenScale is { IsDestroyed: false, Enabled: true };

    public void OnPress(PointerEvent e)
    {
        if (!tweenTarget)
            (tweenTarget, button) = (Transform, Get<Button>());
        if (button is { IsInteractable: false })
            return;
        // The rest is where the gesture finds it. What is opening or pulses is nowhere at rest, and needs no other movement.
        if (!isPressed && !IsMoving)
        {
            if (tweenTarget!.SceneObject.GetAll<TweenScale>().Exists(static tween => tween.Enabled))
                return;
            mScale = tweenTarget.LocalScale;
        }

        isPressed = true;
        // A mirrored button stays mirrored.
        ScaleTo(pressed * new Vector3(mScale.X > 0 ? 1 : -1, mScale.Y > 0 ? 1 : -1, mScale.Z > 0 ? 1 : -1));
    }

    public void OnRelease(PointerEvent e)
    {
        // A button that was switched off meanwhile goes back, too.
        if (isPressed)
            ScaleTo(mScale);
        isPressed = false;
    }

    protected override void OnDisable()
    {
        if ((isPressed || IsMoving) && tweenTarget)
            (cacheTweenScale!.value, cacheTweenScale.Enabled) = (mScale, false);
        isPressed = false;
    }

    private void ScaleTo(Vector3 scale)
    {
        cacheTweenScale = TweenScale.Begin(tweenTarget!.SceneObject, duration, scale, cacheTweenScale);
        cacheTweenScale.easeType = EaseType.linear;
    }
}
