/*
 * Walks a hero through moods, coloured lights and sun shafts and checks what the shaders and
 * materials get from them. A test places an area, puts the hero somewhere with WalkTo and lets
 * frames pass, since the changes need time; then it reads a shader global, a material or the
 * shafts. Times are given in seconds and turned into frames at 30 a second. Many checks look
 * twice, once on the way and once when the change has settled.
 */
using System.Numerics;
using BrixEngine;
using Stage;
using Tests.Stage;
using static Tests.LightFace.LitScene;

namespace Tests.LightFace;

/// <summary>The hero walks into the areas of a level, and out again.</summary>
[Collection("stage")]
public sealed class AreaTests : StageFixture
{
    private const int Second = 30;

    private readonly LitScene scene;

    /// <summary>
    /// The frame rate is set along with the scene because WalkTo relies on 30 frames making one
    /// second.
    /// </summary>
    public AreaTests() => (scene, Time.TargetFrameRate) = (new LitScene(), Second);

    private static float Scale => Global("_LightFaceScale").X;

    /// <summary>
    /// The scene goes before the stage it was built on, in reverse order of construction.
    /// </summary>
    public override void Dispose()
    {
        scene.Dispose();
        base.Dispose();
    }

    /// <summary>
    /// The core reaches to 2 and the mood ends at 6, so at 4 it has half its strength: the scale is
    /// 1 + (3 - 1) / 2 = 2, and the fog end lies halfway between 100 and 60. At 7 nothing changes.
    /// </summary>
    [Theory]
    [InlineData(1, 3, 60, true)]
    [InlineData(4, 2, 80, true)]
    [InlineData(7, 1, 100, false)]
    public void A_mood_comes_gradually_and_is_the_stronger_the_nearer_its_core(float distance, float scale, float fogEnd, bool isInside)
    {
        var area = Mood("cave", 0);
        (area.fogEnd, area.showEff, area.hideEff) = (60, new SceneObject("bats"), new SceneObject("birds"));
        WalkTo(20, 2);
        // Six frames are less than the 0.3 seconds of the change, so the scale must have left 1
        // without having arrived.
        WalkTo(distance, 0.2f);
        Assert.InRange(Scale, isInside ? 1.05f : 1, isInside ? scale - 0.05f : 1);
        Frames(2 * Second);
        Assert.Equal((scale, fogEnd, isInside, !isInside), (Scale, Global("_FogEnd").X, area.showEff.ActiveSelf, area.hideEff.ActiveSelf));
    }

    [Fact]
    public void The_nearest_mood_counts_until_it_is_closed_or_gone()
    {
        var cave = Mood("cave", 0);
        var glade = Mood("glade", 20);
        glade.lightScale = 0.5f;
        WalkTo(20, 3);
        Assert.Equal(0.5f, Scale);
        WalkTo(0, 2);
        Assert.Equal(3, Scale);

        StageObject.Destroy(glade);
        cave.Close();
        Frames(2 * Second);
        Assert.Equal(1, Scale);
        Assert.Equal(cave, EnvironmentArea.Open("cave"));
        // Five frames are a sixth of a second, shorter than timeLong, yet the reopened mood must
        // be back at full strength.
        Frames(5);
        Assert.Equal(3, Scale);

        StageObject.Destroy(cave);
        Frames();
        // The calls of Open run from left to right and log the two problems checked next: one for
        // a mood that has been destroyed, one for a name that was never there.
        Assert.Equal((1, null, null), (Scale, EnvironmentArea.Open("cave"), EnvironmentArea.Open("sea")));
        Assert.Equal(["Can't find EnvironmentArea component incave", "Can't find sea"], Problems);
    }

    /// <summary>
    /// With 0 seconds the mood is switched off just as it begins, with 2 when it has settled.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void A_mood_that_is_switched_off_lights_nothing_until_it_is_on_again(float seconds)
    {
        var cave = Mood("cave", 0);
        WalkTo(0, seconds);
        Frames();
        cave.Enabled = false;
        Frames(2 * Second);
        Assert.Equal(1, Scale);

        cave.Enabled = true;
        Frames(2 * Second);
        Assert.Equal(3, Scale);
    }

    /// <summary>
    /// The edge itself counts as outside. A round area ends at its radius of 2; a cube ends at half
    /// its scale, z = 1, whatever the radius, and ignores height, as y = 50 shows.
    /// </summary>
    [Theory]
    [InlineData(false, 0, 1.9f, true)]
    [InlineData(false, 0, 2, false)]
    [InlineData(true, 50, 0.9f, true)]
    [InlineData(true, 0, 1, false)]
    public void A_light_area_colours_who_is_inside_until_he_leaves(bool isCube, float y, float z, bool isInside)
    {
        var (own, red) = (new Color(0, 0.5f, 0), new Color(1, 0, 0));
        var body = scene.Show(Primitives.Cube, "role", default, parent: scene.Hero.SceneObject);
        var skin = body.SharedMaterial!;
        skin.Set("_LColor", own);
        var lit = scene.Hero.SceneObject.Add<LightAreaObject>();
        var area = new SceneObject("area").Add<LightArea>();
        (area.mLightColor, area.mIsCube, area.mRadius, area.Transform.LocalScale) = (red, isCube, 2, new Vector3(8, 1, 2));
        scene.Hero.Position = new Vector3(0, y, z);
        Frames();

        area.IsInArea(lit);
        Frames(Second);
        Assert.Equal(isInside ? red : own, skin.GetColor("_LColor"));

        // As when he fades: he gets a material of his own, and others keep the one that he has coloured.
        var copy = body.Material!;
        // IsInArea is not called again, so the frames alone must notice that he has left, and
        // restore both materials.
        WalkTo(20, 0.1f);
        Assert.Equal((own, own, null), (skin.GetColor("_LColor"), copy.GetColor("_LColor"), lit.LightArea));
    }

    /// <summary>
    /// The eye looks along heading 0. The light is the negative cosine of the sun's heading, so
    /// 180, straight towards the eye, gives 1. The roll is 270 less the heading: 180 gives 90, and
    /// -90 gives 360, which is 0.
    /// </summary>
    [Theory]
    [InlineData(180, 1, 90)]
    [InlineData(90, 0, 180)]
    [InlineData(-90, 0, 0)]
    [InlineData(0, -1, 270)]
    public void Shafts_turn_to_the_sun_and_are_brightest_against_it(float sunHeading, float light, float roll)
    {
        scene.Sun.Transform.Euler = new Vector3(45, sunHeading, 0);
        scene.Eye.Transform.Euler = new Vector3(30, 0, 0);
        var sheet = scene.Show(Primitives.Quad, "sun-shafts", default);
        sheet.SceneObject.Add<SunShine>();
        Frames();

        Assert.Equal(light, sheet.SharedMaterial!.GetFloat("_sunshineLight"), 0.001);
        Assert.Equal(0, Rotations.Angle(Rotations.FromEuler(30, 0, roll), sheet.Transform.Rotation), 0.2);
        Assert.Equal(0, Vector3.Distance(scene.Eye.Transform.ToWorldPoint(new Vector3(0, 0, 5)), sheet.Transform.Position), 0.001);
    }

    [Fact]
    public void Shafts_come_in_their_time_and_go_when_the_hero_leaves()
    {
        var shafts = new SceneObject("shafts").Add<SunShine>();
        // The area is given only its target; it has to find the shafts by itself.
        var area = new SceneObject("glade").Add<SunShineArea>();
        (shafts.bloomScale, area.timeLong, area.sunFactor, area.target) = (0, 2, 0.8f, scene.Hero);
        WalkTo(5, 2);
        Assert.Equal(0, shafts.bloomScale);
        WalkTo(0, 1);
        // One of the two seconds has passed, so about half of 0.8 is due.
        Assert.InRange(shafts.bloomScale, 0.34f, 0.41f);
        WalkTo(0, 1.2f);
        Assert.Equal(0.8f, shafts.bloomScale);
        WalkTo(5, 0.5f);
        Assert.InRange(shafts.bloomScale, 0.3f, 0.7f);
        WalkTo(5, 1);
        // Going is quicker than coming: a second and a half after he left nothing remains, though
        // timeLong is 2.
        Assert.Equal(0, shafts.bloomScale);

        // Over the edge and back they hardly dim.
        WalkTo(0, 2.3f);
        WalkTo(5, 0.2f);
        // Looking at each frame catches a short dip, such as a start from zero on his return.
        for (var i = 0; i < 2 * Second; i++)
        {
            WalkTo(0, 1f / Second);
            Assert.InRange(shafts.bloomScale, 0.5f, 0.8f);
        }
    }

    [Fact]
    public void A_mood_settles_in_the_slowest_frames()
    {
        // A frame now lasts 0.25 seconds, longer than the whole change of 0.1, so a step that is
        // not limited would overshoot. The hero is placed directly because WalkTo counts 30 frames
        // a second.
        Time.TargetFrameRate = 4;
        Mood("cave", 0).timeLong = 0.1f;
        scene.Hero.Position = new Vector3(20, 0, 0);
        Frames(10);
        scene.Hero.Position = Vector3.Zero;
        Frames(30);
        Assert.Equal(3, Scale, 0.02f);
    }

    private static EnvironmentArea Mood(string name, float x)
    {
        var area = new SceneObject(name).Add<EnvironmentArea>();
        (area.radius, area.radiusCore, area.timeLong, area.Transform.Position) = (6, 2, 0.3f, new Vector3(x, 0, 0));
        return area;
    }

    /// <summary>
    /// The hero is put there at once, not led along the way. Parts of a frame are cut off, and 0
    /// seconds runs none.
    /// </summary>
    private void WalkTo(float x, float seconds)
    {
        scene.Hero.Position = new Vector3(x, 0, 0);
        Frames((int)(seconds * Second));
    }
}
