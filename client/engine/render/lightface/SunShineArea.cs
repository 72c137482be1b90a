using System.Collections;
using System.Numerics;
using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>A ball of the level in which the sun's shafts are seen: they come when the target enters, and go when it leaves.</summary>
[ForScripts]
public sealed class SunShineArea : Behaviour
{
    private const float FirstCheck = 1, CheckInterval = 0.1f;
    private const float FadeStep = 0.03f;
    private const float NoFadeIn = -1;

    public float radius = 1;

    /// <summary>The seconds in which the shafts come.</summary>
    public float timeLong = 1;

    /// <summary>How bright they get.</summary>
    public float sunFactor = 1;

    public Transform? target;

    /// <summary>What is left of the fade-in, in seconds.</summary>
    private float curTime = NoFadeIn;

    /// <summary>What is left of the fade-out, as a share.</summary>
    private float fadeoutTime = 1;
    private float curSunFactor;

    /// <summary>How bright the shafts were when the fade-in began.</summary>
    private float firstSunFactor;
    private bool IsInArea;
    private LightFaceEffect? lightFace;
    private SunShine? sunShine;

    public bool InArea() => target && Vector3.Distance(Transform.Position, target!.Position) < radius;

    public IEnumerator FadeOut()
    {
        while (fadeoutTime > 0)
        {
            fadeoutTime -= FadeStep;
            sunShine?.bloomScale = curSunFactor * Math.Clamp(fadeoutTime, 0, 1);
            yield return Wait.Seconds(FadeStep);
        }
    }

    protected override void OnStart()
    {
        lightFace = SceneObject.FindAll<LightFaceEffect>().FirstOrDefault();
        sunShine = SceneObject.FindAll<SunShine>().FirstOrDefault();
        CallLater(Check, FirstCheck, CheckInterval);
    }

    protected override void OnUpdate()
    {
        if (!sunShine || curTime <= 0)
            return;

        curTime -= Time.Delta;
        curSunFactor = float.Lerp(sunFactor, firstSunFactor, Math.Clamp(curTime / timeLong, 0, 1));
        sunShine!.bloomScale = curSunFactor;
    }

    private void Check()
    {
        if (!target || !lightFace || !sunShine || InArea() == IsInArea)
            return;

        IsInArea = !IsInArea;
        StopRoutine(nameof(FadeOut));
        if (IsInArea)
        {
            (curTime, firstSunFactor) = (timeLong, curSunFactor * Math.Clamp(fadeoutTime, 0, 1));
            return;
        }

        (curTime, fadeoutTime) = (NoFadeIn, 1);
        StartRoutine(FadeOut(), nameof(FadeOut));
    }
}
