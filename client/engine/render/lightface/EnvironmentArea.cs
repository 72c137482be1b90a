using System.Numerics;
using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>A ball of the level with a mood of its own. Towards its core, its light, fog and glow take the place of the scene's.</summary>
[ForScripts]
public sealed class EnvironmentArea : Behaviour
{
    private const float FirstCheck = 1, CheckInterval = 0.1f;
    private const float Unmeasured = 999;

    /// <summary>In a long frame the overlay leaps over its goal, but never so far that it would swing ever wider.</summary>
    private const float LongestStep = 1.5f;

    /// <summary>So near its goal, the light has arrived, and all else with it.</summary>
    private const float Arrived = 0.01f;

    private static readonly List<EnvironmentArea> mAllAreas = [];

    public float radius = 1;
    public float radiusCore = 0.5f;

    /// <summary>The seconds in which a change is mostly made.</summary>
    public float timeLong = 0.1f;

    /// <summary>Whose distance counts; a second after the start it is whom the light follows.</summary>
    public Transform? target;

    public float lightScale = 3;
    public float roleLightAdjust = 1;
    public float glowIntensity = 0.5f;
    public float glowThreshhold = 0.2f;
    public Color fogColor = Color.White;
    public float fogIntensity = 1, fogStart = 5, fogEnd = 100, fogHeight = 50;

    /// <summary>Shown at high quality: the one while the target is inside, the other while it is not.</summary>
    public SceneObject? showEff, hideEff;

    /// <summary>What the overlay is on its way to.</summary>
    private DeltaData goal = new();
    private DeltaData? _deltaData;
    private LightFaceEffect? lightFace;
    private float mDistance = Unmeasured;
    private bool mIsClosing;
    private bool mIsFirstRuning = true;

    /// <summary>Lets the area on the object of that name work again.</summary>
    public static EnvironmentArea? Open(string name)
    {
        if (SceneObject.Find(name) is not { } found)
        {
            Log.Error("Can't find " + name);
            return null;
        }

        if (found.Get<EnvironmentArea>() is not { } area)
        {
            Log.Error("Can't find EnvironmentArea component in" + name);
            return null;
        }

        (area.mIsClosing, area.Enabled) = (false, true);
        return area;
    }

    public static void Add(EnvironmentArea area)
    {
        if (!mAllAreas.Contains(area))
            mAllAreas.Add(area);
    }

    /// <summary>Lets the nearest area move its overlay.</summary>
    public static void AllUpdate()
    {
        EnvironmentArea? nearest = null;
        foreach (var area in mAllAreas)
        {
            if (area.IsActive && area.mDistance < (nearest?.mDistance ?? Unmeasured))
                nearest = area;
        }

        nearest?._Update();
    }

    /// <summary>Lets the mood fade, wherever the target is.</summary>
    public void Close() => (mIsFirstRuning, mIsClosing, goal) = (true, true, new DeltaData());

    protected override void OnStart()
    {
        Add(this);
        lightFace = LightFaceEffect.SingletonInst;
        _deltaData = new DeltaData();
        CallLater(FindTarget, FirstCheck);
        CallLater(InArea, FirstCheck, CheckInterval);
    }

    /// <summary>The mood goes with its area. Another one's comes back with the light's next update.</summary>
    protected override void OnDisable()
    {
        _deltaData = new DeltaData();
        lightFace?.SetDeltaData(null, LightFaceEffect.E_EFFECT.ENVIR);
    }

    protected override void OnDestroy()
    {
        mAllAreas.Remove(this);
        _deltaData = null;
    }

    private void FindTarget()
    {
        if (lightFace)
            target = lightFace!.LookAtTarget;
    }

    /// <summary>Where the target is: 0 at the edge of the core, 1 at the outer edge.</summary>
    private float Ratio()
    {
        mDistance = Vector3.Distance(target!.Position, Transform.Position);
        return (mDistance - radiusCore) / (radius - radiusCore);
    }

    private void InArea()
    {
        if (!target || mIsClosing || lightFace is not { IsDestroyed: false } scene)
            return;

        var share = 1 - Math.Clamp(Ratio(), 0, 1);
        goal.deltaLightFaceScale = (lightScale - scene.lightFaceScale) * share;
        goal.deltaRoleLightAdjust = (roleLightAdjust - scene.roleLightAdjust) * share;
        goal.deltaFogColor = ((Vector4)fogColor - scene.fogColor).AsVector3() * share;
        goal.deltaFogIntensity = (fogIntensity - scene.fogIntensity) * share;
        goal.deltaFogStart = (fogStart - scene.fogStart) * share;
        goal.deltaFogEnd = (fogEnd - scene.fogEnd) * share;
        goal.deltaFogHeight = (fogHeight - scene.fogHeight) * share;
        goal.deltaIntensity = (glowIntensity - scene.intensity) * share;
        goal.deltaThreshhold = (glowThreshhold - scene.threshhold) * share;
        if (!mIsFirstRuning || !IsActive)
            return;

        Reset();
        scene.SetDeltaData(_deltaData, LightFaceEffect.E_EFFECT.ENVIR);
        mIsFirstRuning = false;
    }

    private void _Update()
    {
        if (!target || lightFace is not { IsDestroyed: false } scene)
            return;

        var (isInside, isHigh) = (Ratio() <= 1, scene.mRenderQuality == TerrainXQualityLevel.High);
        if (showEff)
            showEff!.SetActive(isInside && isHigh);

        if (hideEff)
            hideEff!.SetActive(!isInside && isHigh);

        if (MathF.Abs(goal.deltaLightFaceScale - _deltaData!.deltaLightFaceScale) <= Arrived)
            Reset();
        else
            Approach(MathF.Min(Time.Delta / timeLong, LongestStep));

        scene.SetDeltaData(_deltaData, LightFaceEffect.E_EFFECT.ENVIR);
    }

    private void Reset() => Approach(1);

    /// <summary>Moves the overlay a share of its way.</summary>
    private void Approach(float share)
    {
        var now = _deltaData!;
        now.deltaLightFaceScale = float.Lerp(now.deltaLightFaceScale, goal.deltaLightFaceScale, share);
        now.deltaRoleLightAdjust = float.Lerp(now.deltaRoleLightAdjust, goal.deltaRoleLightAdjust, share);
        now.deltaFogColor = Vector3.Lerp(now.deltaFogColor, goal.deltaFogColor, share);
        now.deltaFogIntensity = float.Lerp(now.deltaFogIntensity, goal.deltaFogIntensity, share);
        now.deltaFogStart = float.Lerp(now.deltaFogStart, goal.deltaFogStart, share);
        now.deltaFogEnd = float.Lerp(now.deltaFogEnd, goal.deltaFogEnd, share);
        now.deltaFogHeight = float.Lerp(now.deltaFogHeight, goal.deltaFogHeight, share);
        now.deltaIntensity = float.Lerp(now.deltaIntensity, goal.deltaIntensity, share);
        now.deltaThreshhold = float.Lerp(now.deltaThreshhold, goal.deltaThreshhold, share);
    }
}
