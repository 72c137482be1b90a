/*
 * Checks the numbers, colours and keywords that the light face hands to the shaders, and the
 * cameras, textures and sun that it manages. A test changes settings on Face, lets frames pass so
 * that they are composed, and reads the result from the shader globals. Overlays are added to the
 * settings, a scenario's fog replaces them for a while, and a quality level selects texture size
 * and keywords. Globals and the single instance outlive a component, so several tests switch it
 * off, replace it or destroy it and look at what stays behind.
 */
using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using BrixGame;
using Stage;
using Tests.Stage;
using static BrixEngine.LightFaceEffect;
using static BrixEngine.TerrainXQualityLevel;
using static Tests.LightFace.LitScene;

namespace Tests.LightFace;

/// <summary>What the light face tells the shaders, and what it makes of each quality.</summary>
[Collection("stage")]
public sealed class LightFaceTests : StageFixture
{
    private readonly LitScene scene;

    public LightFaceTests() => scene = new LitScene();

    private LightFaceEffect Face => scene.Face;

    /// <summary>
    /// Keeps the order of the list, not that in which the keywords were set, so the result can be
    /// compared as one string.
    /// </summary>
    private static string Keywords =>
        string.Join(
            ' ',
            "LIGHT_FACE_ON LIGHT_FACE_OFF NORMAL_ON NORMAL_OFF SM_3_ON SM_3_OFF QUALITY_HIGH QUALITY_MID QUALITY_LOW".Split(' ').Where(GlobalKeywords.Has));

    public override void Dispose()
    {
        scene.Dispose();
        base.Dispose();
    }

    [Fact]
    public void The_shaders_get_the_settings_and_all_overlays_as_they_are_in_each_frame()
    {
        Face.curLight = 1.3f;
        Frames();
        // A light of 1.3 is brought down to 1, in the setting as well as in the shaders.
        Assert.Equal((new Vector4(0, 0, 0, 0.5f), 1, 0, 1), (Global("_ClearColor"), Global("_LightFaceScale").X, Global("_RoleLightAdjust").X, Face.curLight));

        var rain = new DeltaData { deltaLightFaceScale = -0.5f, deltaFogColor = new Vector3(-0.25f, 0, -0.5f), deltaFogEnd = -40, deltaIntensity = 0.2f };
        var other = new DeltaData { deltaRoleLightAdjust = 2, deltaFogIntensity = 1, deltaFogStart = 2, deltaFogEnd = 5, deltaFogHeight = -45, deltaThreshhold = 0.5f };
        Face.SetDeltaData(rain, E_EFFECT.DARK);
        Face.SetDeltaData(other, E_EFFECT.MORROW_DARK);
        // MAX must not count as an overlay: otherwise this data would be added twice and the role
        // light would be 4 instead of 2.
        Face.SetDeltaData(other, E_EFFECT.MAX);
        // Changed after it was handed over, and still expected in the next frame: the overlay is
        // read anew, not copied when it is set.
        other.deltaLightFaceScale = 0.25f;
        (Face.curLight, Face.nightColor, scene.Hero.Position) = (0.5f, new Color(0, 0.25f, 0.5f), new Vector3(1, 2, 3));
        Frames();

        string[] numbers = ["_LightFaceScale", "_RoleLightAdjust", "_GameTime", "_FogIntensity", "_FogStart", "_FogEnd", "_FogHeight"];
        // Each number is the setting plus both overlays: the scale is 1 - 0.5 + 0.25 = 0.75, and
        // the fog end 100 - 40 + 5 = 65.
        Assert.Equal([0.75f, 2, 0.5f, 2, 7, 65, 5], numbers.Select(static name => Global(name).X));
        string[] vectors = ["_ClearColor", "_FogColor", "_PointLight", "_SpecLight"];
        // Both lamps follow the hero at (1, 2, 3): the point light stands at an offset of (-4, 4,
        // 0), the spec light at (0, 4, 0).
        Assert.Equal([new(-0.25f, -0.125f, 0, 0.5f), new(0.75f, 1, 0.5f, 1), new(-3, 6, 3, 0), new(1, 6, 3, 0)], vectors.Select(Global));
        Assert.Equal((0.5f, 0.5f), (Face.BloomInst.mIntensity, Face.BloomInst.mThreshhold));
        // Asking whether something has changed also clears the mark, so the second question gets
        // false.
        Assert.Equal(
            (true, false, true, false, true, false),
            (rain.IsUpdateLight(), rain.IsUpdateLight(), rain.IsUpdateFog(), rain.IsUpdateFog(), rain.IsUpdateGlow(), rain.IsUpdateGlow()));
        Assert.Empty(Problems);
    }

    /// <summary>
    /// At low quality the light face is off by full day and comes on with a little dusk (0.97) or
    /// the ALDER projection, then with a reach of 10 instead of the 25 set below. ALDER also takes
    /// the glow from high quality.
    /// </summary>
    [Theory]
    [InlineData(High, 1, ELodProj.NONE, 1024, 25, 1, true, "LIGHT_FACE_ON NORMAL_ON SM_3_ON QUALITY_HIGH")]
    [InlineData(High, 1, ELodProj.ALDER, 1024, 25, 1, false, "LIGHT_FACE_ON NORMAL_ON SM_3_ON QUALITY_HIGH")]
    [InlineData(Mid, 1, ELodProj.NONE, 512, 18, 0.75f, false, "LIGHT_FACE_ON NORMAL_OFF SM_3_OFF QUALITY_MID")]
    [InlineData(Low, 1, ELodProj.NONE, 256, 25, 0.5f, false, "LIGHT_FACE_OFF NORMAL_OFF SM_3_OFF QUALITY_LOW")]
    [InlineData(Low, 0.97f, ELodProj.NONE, 256, 10, 0.5f, false, "LIGHT_FACE_ON NORMAL_OFF SM_3_OFF QUALITY_LOW")]
    [InlineData(Low, 1, ELodProj.ALDER, 256, 10, 0.5f, false, "LIGHT_FACE_ON NORMAL_OFF SM_3_OFF QUALITY_LOW")]
    [InlineData(None, 0, ELodProj.NONE, 256, 25, 1, false, "LIGHT_FACE_ON NORMAL_OFF SM_3_OFF QUALITY_LOW")]
    public void Each_quality_has_its_texture_reach_detail_glow_and_shaders(
        TerrainXQualityLevel level, float day, ELodProj proj, int side, int reach, float bias, bool glows,
        string keywords)
    {
        var told = new List<TerrainXQualityLevel>();
        (Face.orthographicSize, Face.curLight, Face.mProj) = (25, day, proj);
        Frames();
        Face.QualityChange = told.Add;
        // Assigned twice and told twice by a single change of level: an assignment adds a listener
        // and does not replace the one before.
        Face.QualityChange = told.Add;
        // MARROW is passed in every row, so the differences between NONE and ALDER come from
        // mProj.
        Face.SetQualityLevel(level, ELodProj.MARROW);
        Frames(2);

        var camera = Face.LightFaceCamera!;
        Assert.Equal((side, reach, bias, glows, keywords), (camera.Target!.Width, camera.OrthographicSize, Rendering.LodBias, Face.BloomInst.Enabled, Keywords));
        // Switched off, the light face keeps its camera and texture, as the line above reads them,
        // but only one camera is still listed.
        Assert.Equal(keywords.Contains("LIGHT_FACE_ON") ? 3 : 1, Camera.All.Count);
        Assert.Equal(day < 1, SceneObject.Find("[Probe_LightFace]") is not null);
        Assert.Equal([level, level], told);
    }

    [Fact]
    public void A_failed_switch_to_high_quality_is_logged_and_the_game_goes_on()
    {
        BrixRootCore.ResMgrImp = new ProjectResource();
        var quality = new BrixQualityMgr();
        // Low quality is chosen before the throwing listener is in place, so this call goes
        // through.
        quality.LowQuality();
        Face.QualityChange = static _ => throw new NotSupportedException("too much for this card");

        quality.HeightQuality();
        Assert.Equal(QualityType.Height, quality.CurQualityType);
        Assert.Contains("too much for this card", Assert.Single(Problems));
        // Only the switch to high quality catches and logs the failure; the one to middle quality
        // passes it on to the caller.
        Assert.Throws<NotSupportedException>(quality.MidQuality);
    }

    [Fact]
    public void A_scenarios_fog_holds_until_it_is_reverted_to_what_has_been_composed_meanwhile()
    {
        Frames();
        Face.SetCurFog(Color.Black, 1, 2, 3, 4);
        // Set while the scenario's fog holds, so it must not show yet. The revert then gives 100 -
        // 40 = 60 at once, without another frame.
        Face.SetDeltaData(new DeltaData { deltaFogEnd = -40 }, E_EFFECT.ENVIR);
        Frames();
        Assert.Equal(3, Global("_FogEnd").X);
        Face.RevertFogSettingAfterScenario();
        Assert.Equal(60, Global("_FogEnd").X);
    }

    [Fact]
    public void Switched_off_it_draws_nothing_and_switched_on_all_is_as_before()
    {
        Face.mRenderQuality = Mid;
        Frames();
        // Kept in a variable because the texture is checked after the light face has let go of it.
        var texture = Face.LightFaceCamera!.Target!;
        Face.Enabled = false;
        Assert.Equal((1, true, true), (Camera.All.Count, texture.IsDestroyed, GlobalKeywords.Has("LIGHT_FACE_OFF")));
        Face.Enabled = true;
        // Two cameras draw into new textures of the middle quality's size; the last one has no
        // texture as its target.
        Assert.Equal([512, 512, null], Camera.All.Select(static camera => camera.Target?.Width));
    }

    [Fact]
    public void The_camera_of_the_level_before_takes_nothing_from_the_next_one_and_leaves_no_night_behind()
    {
        Face.curLight = 0;
        // The old camera survives the change of scene, so for a while two light faces exist. The
        // old one goes last, and must neither clear the new instance nor leave its _GameTime of 0
        // in the shaders.
        scene.Eye.SceneObject.KeepAcrossScenes();
        Frames();
        Scenes.Open("next", SceneLoadMode.Single);
        var next = new SceneObject("camera").Add<LightFaceEffect>();
        StageObject.Destroy(scene.Eye.SceneObject);
        Assert.Equal((next, true, 1), (SingletonInst, GlobalKeywords.Has("LIGHT_FACE_ON"), Global("_GameTime").X));
        Assert.Empty(Problems);

        // Two in the same scene are a mistake worth logging, unlike one that came over from the
        // level before. The newest still takes over.
        var third = new SceneObject("another camera").Add<LightFaceEffect>();
        Assert.Equal(third, SingletonInst);
        Assert.Contains("more than one LightFaceEffect", Assert.Single(Problems));
    }

    [Fact]
    public void A_second_sun_takes_over_the_light_and_leaves_the_shadows_to_the_first()
    {
        var second = new SceneObject("sun01").Add<Light>();
        (second.CullingMask, second.RenderMode, second.Transform.Forward) = (1, LightRenderMode.Important, -Vector3.UnitY);
        // The second round starts with the first sun already off and must come to the same result.
        for (var i = 0; i < 2; i++)
        {
            Face.Enabled = false;
            Face.Enabled = true;
            Frames();
        }

        // A mask of -1 has all bits set, so the second sun now lights every layer and not just the
        // one it was made with.
        Assert.Equal((false, -1, LightRenderMode.Auto), (scene.Sun.IsActive, second.CullingMask, second.RenderMode));
        Assert.Equal(-1, Lighting.Direction.Y, 0.001);
        // The shadow camera stands 40 units back along the direction of the first sun, although
        // that sun is off.
        Assert.Equal(0, Vector3.Distance(-40 * scene.Sun.Transform.Forward, SceneObject.Find("[Shadow_Camera]")!.Transform.Position), 0.001);
    }

    [Fact]
    public void A_tween_colours_the_sun_and_puts_it_out()
    {
        var tween = TweenColor.Begin(scene.Sun.SceneObject, 1, Color.Black);
        Assert.Equal(Lighting.AfternoonColor, tween.from);
        // The half-way colour lands on the light only; Shine carries it on to Lighting. A sun that
        // has become black is switched off instead of shining with no colour.
        tween.Sample(0.5f, false);
        Light.Shine();
        Assert.Equal((Lighting.AfternoonColor.R / 2, true), (Lighting.SunColor.R, scene.Sun.Enabled));
        tween.Sample(1, true);
        Assert.False(scene.Sun.Enabled);
    }
}
