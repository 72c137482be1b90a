using Stage;

namespace BrixGame;

/// <summary>Measures once a second how many frames there were.</summary>
public sealed class DebugScreen : Behaviour
{
    private long mFrameCount;
    private double mLastFrameTime = -1;

    /// <summary>Frames a second, as any counter last measured them.</summary>
    public static long mLastFps { get; private set; }

    protected override void OnUpdate() => UpdateTick();

    private void UpdateTick()
    {
        mFrameCount++;
        if (mLastFrameTime < 0)
            mLastFrameTime = Time.UnscaledNow;

        var passed = Time.UnscaledNow - mLastFrameTime;
        if (passed < 1)
            return;

        mLastFps = (long)(mFrameCount / passed);
        (mFrameCount, mLastFrameTime) = (0, Time.UnscaledNow);
    }
}
