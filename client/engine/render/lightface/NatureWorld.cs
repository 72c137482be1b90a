using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>A clock of the day that goes on from scene to scene, and how bright it is at its time.</summary>
[ForScripts]
public sealed class NatureWorld : Behaviour
{
    private const float Hour = 3600, Day = 24 * Hour;

    /// <summary>Seconds since midnight.</summary>
    public float mCurTime = 56400;

    /// <summary>Seconds of the day in one of the game.</summary>
    public float mTimeScale = 10;

    /// <summary>The light that each hour leads up to.</summary>
    public float[] mTime2Light = [0.4f, 0.4f, 0.4f, 0.4f, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 0.6f, 0.4f, 0.4f, 0.4f, 0.4f, 0.4f];

    /// <summary>The share of the hour that has passed.</summary>
    public float ratio;

    private float mLight = 1;

    public float Light => mLight;

    protected override void OnStart() => SceneObject.KeepAcrossScenes();

    protected override void OnUpdate()
    {
        mCurTime += Time.Delta * mTimeScale;
        if (mCurTime >= Day)
            mCurTime = 0;

        var hour = (int)(mCurTime / Hour);
        ratio = (mCurTime - hour * Hour) / Hour;
        mLight = float.Lerp(mTime2Light[Math.Max(hour - 1, 0)], mTime2Light[hour], ratio);
    }
}
