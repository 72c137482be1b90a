using System.Globalization;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>The light of a level: its afternoon turns into evening, and its areas are told where the hero is.</summary>
internal sealed class Moods
{
    private const float Hour = 3600;

    /// <summary>An hour of the day passes in a minute.</summary>
    private const float Pace = 60;

    /// <summary>As in the player's settings, from high to low.</summary>
    private static readonly string[] qualities = ["high", "mid", "low"];

    private NatureWorld? day;
    private float daylight;
    private IBrixActorEntity? hero;
    private LightAreaObject? lit;
    private List<LightArea> lightAreas = [];
    private List<TransparentArea> roofs = [];
    private bool hasChosenQuality;

    /// <summary>The best shadow that the quality has: without a light face figures throw none of their own.</summary>
    public static EShadowType Shadow => BrixRoot.BrixQualityMgr.CurQualityType == QualityType.Low ? EShadowType.E_PlanarShadow : EShadowType.E_RealShadow;

    /// <summary>Before the first level: without a graphics card, high quality would cost the frame rate.</summary>
    public void ChooseQuality()
    {
        if (!hasChosenQuality && Device.Graphics.IsSoftware && BrixRoot.BrixQualityMgr.CurQualityType == QualityType.Height)
            BrixRoot.BrixQualityMgr.MidQuality();

        hasChosenQuality = true;
    }

    public void Begin(IBrixActorEntity? actor)
    {
        day = new SceneObject("day").Add<NatureWorld>();
        (day.mTimeScale, daylight, hero) = (Pace, day.Light, actor);
        if (actor?.SceneObject is not { } figure)
            return;

        lit = figure.Add<LightAreaObject>();
        lightAreas = [.. SceneObject.FindAll<LightArea>()];
        roofs = [.. SceneObject.FindAll<TransparentArea>()];
        foreach (var area in SceneObject.FindAll<SunShineArea>())
            area.target = figure.Transform;

        // They look for her themselves, but only once, and she may have come later.
        foreach (var area in SceneObject.FindAll<EnvironmentArea>())
            area.target = figure.Transform;
    }

    public void Update()
    {
        // Only a change is passed on: in between, others may have their say.
        if (day is not null && day.Light != daylight)
            BrixRoot.Scene.SetLight(daylight = day.Light);

        if (!lit)
            return;

        foreach (var area in lightAreas)
            area.IsInArea(lit!);

        foreach (var roof in roofs)
            roof.UpdateTransparent(lit!.Transform);
    }

    public void End()
    {
        StageObject.Destroy(day?.SceneObject);
        StageObject.Destroy(lit);
        (day, hero, lit, lightAreas, roofs) = (null, null, null, [], []);
    }

    /// <summary>Sets the clock: "19.5" is half past seven in the evening.</summary>
    public void SetHour(string text)
    {
        if (float.TryParse(text, CultureInfo.InvariantCulture, out var hour) && hour is >= 0 and < 24)
            day?.mCurTime = hour * Hour;
        else
            Remarks.Say("An hour is a number from 0 to below 24.");
    }

    public void SetQuality(string name)
    {
        if (Remarks.Choose(name, qualities) is not (>= 0 and var level))
            return;

        hasChosenQuality = true;
        SetUpUtils.LogicSceneEffectQuality(level);
        BrixRoot.BrixQualityMgr.SetLODQuality((TerrainXQualityLevel)level);
        hero?.ShadowType = Shadow;
    }

    public static void Lightning(bool isOn)
    {
        if (SceneObject.Find("lightning")?.Get<flash>() is { } lightning)
            lightning.Enabled = isOn;
        else
            Remarks.NoSuchThing();
    }
}
