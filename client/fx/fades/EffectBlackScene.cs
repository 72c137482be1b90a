using System.Collections;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>Darkens objects for a time. Requests that overlap become one, which ends with the last of them.</summary>
[ForScripts]
public sealed class EffectBlackScene : Behaviour
{
    private static readonly int lightTest = ShaderProperty.Number("lightTest");

    /// <summary>The share of their light that they keep.</summary>
    public float mDarkScale = 0.4f;

    public Action? OnBlackScreenFinished;

    private readonly List<Material> mMaterialList = [];
    private LightFaceEffect? mLightFaceEffect;
    private SceneObject[] mLightObjArray = [];
    private double expectedEndTime;
    private float pauseRemainingTime;
    private Routine? darkening;

    /// <summary>Darkens the objects, beside those that are dark, for seconds of game time. Only in a scene with a light face.</summary>
    public void SceneBlack(float time, SceneObject[]? ObjArray)
    {
        if (!mLightFaceEffect)
            mLightFaceEffect = LightFaceEffect.SingletonInst;

        if (!mLightFaceEffect)
            return;

        mLightObjArray = [.. mLightObjArray.Union(ObjArray ?? [])];
        Begin(MathF.Max(time, (float)(expectedEndTime - Time.Now)));
    }

    /// <summary>The objects stay dark, and the time stands still.</summary>
    public void Pause()
    {
        if (darkening is null || Time.Now >= expectedEndTime)
            return;

        pauseRemainingTime = (float)(expectedEndTime - Time.Now);
        StopRoutine(darkening);
        darkening = null;
    }

    public void Resume()
    {
        if (pauseRemainingTime <= 0)
            return;

        Begin(pauseRemainingTime);
        pauseRemainingTime = 0;
    }

    public void Dark()
    {
        var renderers = mLightObjArray.Where(static thing => thing).SelectMany(static thing => thing.GetAllInChildren<Renderer>());
        foreach (var material in renderers.SelectMany(static renderer => renderer.Materials).Where(static material => material))
        {
            mMaterialList.Add(material);
            material.Set(lightTest, 1 / mDarkScale);
        }
    }

    public void Light()
    {
        foreach (var material in mMaterialList)
            material.Set(lightTest, 1f);

        mMaterialList.Clear();
        mLightObjArray = [];
    }

    protected override void OnCreate() => mLightFaceEffect = LightFaceEffect.SingletonInst;

    /// <summary>Who is off cannot light the things when their time is over.</summary>
    protected override void OnDisable()
    {
        StopRoutine(darkening);
        (darkening, expectedEndTime, pauseRemainingTime) = (null, 0, 0);
        Light();
    }

    private void Begin(float time)
    {
        StopRoutine(darkening);
        darkening = StartRoutine(Darken(time));
    }

    private IEnumerator Darken(float time)
    {
        expectedEndTime = Time.Now + time;
        Dark();
        yield return Wait.Seconds(time);
        Light();
        OnBlackScreenFinished?.Invoke();
    }
}
