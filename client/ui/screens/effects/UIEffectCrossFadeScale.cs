using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Lets its object, or the whole canvas on it, grow from nothing whenever it becomes active, in real time.</summary>
public class UIEffectCrossFadeScale : UIEffect
{
    /// <summary>Seconds.</summary>
    public float duration = 0.3f;

    public EaseType type = EaseType.easeOutBack;

    private Canvas? canvas;
    private float mDuration, scaleFactor;
    private Vector3 scaleFactorV3;
    private bool play;

    // The screen may have another size than when the canvas was made.
    private float FullScale => Get<CanvasScaler>() is { IsActive: true } scaler ? scaler.Scale : scaleFactor;

    public void Play()
    {
        if (canvas is null)
            Transform.LocalScale = Vector3.Zero;
        (mDuration, play) = (duration, true);
    }

    protected override void OnCreate()
    {
        // Only the topmost canvas has a scale of its own.
        canvas = SceneObject.Parent?.GetInParents<Canvas>(includeInactive: true) is null ? Get<Canvas>() : null;
        (scaleFactor, scaleFactorV3) = (canvas?.ScaleFactor ?? 0, Transform.LocalScale);
    }

    protected override void OnEnable() => Play();

    protected override void OnDisable() => play = false;

    protected override void OnLateUpdate()
    {
        if (!play)
            return;
        mDuration = Math.Max(0, mDuration - RealTime.deltaTime);
        play = mDuration > 0;
        var share = play ? EaseManager.EasingFromType(0, 1, 1 - mDuration / duration, type) : 1;
        if (canvas is null)
            Transform.LocalScale = scaleFactorV3 * share;
        else
            canvas.ScaleFactor = FullScale * share;
    }
}
