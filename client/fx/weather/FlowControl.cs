using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>Sends waves of light over the level from the world's origin, and drives the fog back. It ends by itself; the fog stays back.</summary>
[ForScripts]
public sealed class FlowControl : Behaviour
{
    private const string Keyword = "FOLW";

    /// <summary>Units a second by which the fog's end recedes, and how far.</summary>
    public float mFogSpeed = 100, mFogEnd = 200;

    /// <summary>Seconds that it goes on when the fog is back, and one more.</summary>
    public float mFogRevertTimeTotal = 50;

    public float mFlowWidth = 6;

    private LightFaceEffect? mLightFaceEffect;
    private bool mFogReachEnd;
    private float mFogRevertTimeCount;

    /// <summary>Units a second.</summary>
    public static float GFlowSpeed { get; set; } = 40;

    /// <summary>The fog that it found, for whoever wants it back.</summary>
    public Color mBackupFogColor { get; private set; }

    public float mBackupFogStart { get; private set; }

    public float mBackupFogEnd { get; private set; }

    public float mBackupFogIntensity { get; private set; }

    protected override void OnCreate()
    {
        FindFog();
        Weather.SwitchShaderMacro(true, Keyword);
    }

    /// <summary>In a scene that lists the light behind it, the fog comes only now.</summary>
    protected override void OnStart()
    {
        if (!mLightFaceEffect)
            FindFog();
    }

    protected override void OnEnable()
    {
        Set("_FlowBeginTime", (float)Time.SinceSceneLoad);
        Set("_FlowSpeed", GFlowSpeed);
        Set("_FlowWidth", mFlowWidth);
        Set("_FlowFromPos", 0);
        // The shaders' clock counts from the start of the game.
        Set("_LevelLoadTime", (float)Time.SceneStart);
    }

    protected override void OnUpdate()
    {
        if (!mFogReachEnd)
            mFogReachEnd = !mLightFaceEffect || PushFog(mLightFaceEffect!);

        if (!mFogReachEnd)
            return;

        mFogRevertTimeCount += Time.Delta;
        if (mFogRevertTimeCount > mFogRevertTimeTotal + 1)
            Destroy(this);
    }

    protected override void OnDestroy() => Weather.SwitchShaderMacro(false, Keyword);

    private static void Set(string property, float value) => Shader.Globals.Set(ShaderProperty.Number(property), value);

    private void FindFog()
    {
        mLightFaceEffect = LightFaceEffect.SingletonInst;
        if (mLightFaceEffect is { } light)
            (mBackupFogColor, mBackupFogStart, mBackupFogEnd, mBackupFogIntensity) = (light.fogColor, light.fogStart, light.fogEnd, light.fogIntensity);
    }

    /// <summary>Answers whether the fog is as far back as it shall be.</summary>
    private bool PushFog(LightFaceEffect light)
    {
        var end = light.fogEnd + mFogSpeed * Time.Delta;
        light.fogEnd = MathF.Min(end, mFogEnd);
        return end > mFogEnd;
    }
}
