using Stage;

namespace BrixGame;

/// <summary>Fades its object in whenever it becomes active, in real time.</summary>
public class UIEffectCrossFadeAlpha : UIEffect
{
    /// <summary>Seconds, for all such fades.</summary>
    public static float duration = 1;

    public bool play = true;

    private CanvasGroup canvasGroup = null!;
    private float mDuration;

    /// <summary>One frame of the fade.</summary>
    public void CrossFadeAlpha()
    {
        mDuration = Math.Max(0, mDuration - RealTime.deltaTime);
        play = mDuration > 0;
        canvasGroup.Alpha = play ? EaseManager.EasingFromType(0, 1, 1 - mDuration / duration, EaseType.easeOutBack) : 1;
    }

    protected override void OnCreate() => canvasGroup = SceneObject.GetOrAdd<CanvasGroup>();

    protected override void OnEnable()
    {
        mDuration = duration;
        CrossFadeAlpha();
    }

    protected override void OnLateUpdate()
    {
        if (play)
            CrossFadeAlpha();
    }
}
