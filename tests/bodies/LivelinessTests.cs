/*
 * Lets the components that animate a level run for a set number of frames and compares what they
 * did with numbers. The people and the bird come from the built bundles through FigureFixture, the
 * other objects are put together in the tests. Each test first brings the stage to a known state,
 * often with the clip stopped, then changes one thing and calls Frames to let time pass. Values
 * with chance in them are checked by range.
 */
using System.Numerics;
using BrixEngine;
using Stage;

namespace Tests.Bodies;

/// <summary>What moves by itself in a level: heads, braids, birds, fades, lightning and lines.</summary>
[Collection("stage")]
public sealed class LivelinessTests : FigureFixture
{
    /// <summary>
    /// Frames in a second of stage time; the braid test sets a frame rate of its own.
    /// </summary>
    private const int Second = 30;

    /// <summary>
    /// The turn is the angle aside times the multiplier, 40 * 0.6 = 24, and a negative multiplier
    /// turns the head away. For 150 it ends at the maxBendingAngle of 80. At 100 the head must come
    /// within 30 degrees of the target, so it turns by 70 and not by 60.
    /// </summary>
    [Theory]
    [InlineData(40, 0.6f, true, 24)]
    [InlineData(-100, 0.6f, true, -70)]
    [InlineData(150, 0.6f, true, 80)]
    [InlineData(40, -0.6f, true, -24)]
    [InlineData(100, 0.6f, false, 70)]
    public void The_head_follows_a_target_within_its_limits_also_while_nobody_sees_it(float aside, float bending, bool isSeen, float turn)
    {
        // A camera that draws no layer stands for nobody looking; the head has to turn all the
        // same.
        if (!isSeen)
            new SceneObject("camera").Add<Camera>().CullingMask = 0;
        var person = Person();
        // Stops the clip, so that only the controller can move the head.
        person.Get<ClipPlayer>()!.States[0].Speed = 0;
        var (look, head) = (person.Get<HeadLookController>()!, Bone(person, "Bip01 Head"));
        Frames(2);
        var before = head.Forward;
        (look.switchFlag, look.bendingMultiplier, look.maxBendingAngle) = (true, bending, 80);
        // The target lies at the height of the head and is turned only about Y, so the angle aside
        // is the whole difference.
        look.SetLookAtPosition(head.Position + Vector3.Transform(Vector3.UnitZ * 5, Rotations.About(Vector3.UnitY, aside)));

        Frames(3 * Second);

        Assert.Equal(turn, HeadLookController.AngleAroundAxis(before, head.Forward, Vector3.UnitY), 1.5f);
    }

    [Theory]
    [InlineData(15)]
    [InlineData(60)]
    public void The_braid_swings_in_the_wind_and_comes_to_rest_without_it(int rate)
    {
        Time.TargetFrameRate = rate;
        var person = Person();
        person.Get<ClipPlayer>()!.States[0].Speed = 0;
        var (wind, tip) = (person.Get<RandomWind>()!, Bone(person, "braid-tip"));
        wind.isChecked = false;
        Frames(4 * rate);
        // Taken after four seconds without wind, when the braid hangs still; later offsets are
        // measured from here.
        var rest = tip.Position;

        wind.isChecked = true;
        // Each call of Aside lets a second pass, so these are five samples at intervals of a
        // second.
        List<float> blown = [.. Enumerable.Range(0, 5).Select(_ => Aside(rate))];
        Assert.InRange(blown.Max(), 0.03f, 0.3f);
        Assert.True(blown.Max() - blown.Min() > 0.01f, "the wind has no gusts");

        wind.isChecked = false;
        Assert.Equal(0, Aside(4 * rate), 0.002f);

        float Aside(int frames)
        {
            Frames(frames);
            return rest.X - tip.Position.X;
        }
    }

    [Fact]
    public void The_bird_wanders_along_its_way_and_takes_fright_only_when_somebody_is_near()
    {
        var hero = new SceneObject("hero").Transform;
        // Far outside the ScareRadius of 3, so the whole first loop must pass without a fright.
        hero.Position = new Vector3(0, 0, -50);
        var camera = new SceneObject("camera") { Tag = "MainCamera" };
        camera.Add<Camera>();
        camera.Add<CameraControl>().SetTarget(hero);
        var bird = new SceneObject("bird").Add<SceneAnimal>();
        (bird.Template, bird.WalkSpeed, bird.WalkRate, bird.ScareRadius) = (Figure("bird"), 100, 99, 3);
        (bird.StandAnimation, bird.RunAnimation, bird.ScareAnimation) = (Named("bird_stand"), Named("bird_walk"), Named("bird_startscare"));
        bird.WayPoints = [new SceneObject("corn").Transform];
        bird.WayPoints[0].Position = new Vector3(5, 0, 0);

        // Shows that the bird really set out for the corn at x = 5; one that never moved would
        // pass the range check as well.
        var farthest = 0f;
        for (var frame = 0; frame < 100 * Second; frame++)
        {
            Frames();
            Assert.NotEqual(SceneAnimal.AnimalStates.Scare, bird.State);
            Assert.InRange(bird.Transform.Position.X, -0.01f, 5.01f);
            farthest = MathF.Max(farthest, bird.Transform.Position.X);
        }
        Assert.True(farthest > 4);

        // One unit away is within the radius.
        hero.Position = bird.Transform.Position + Vector3.UnitZ;
        Frames(2);
        Assert.Equal(SceneAnimal.AnimalStates.Scare, bird.State);
        Assert.True(bird.GetInChildren<ClipPlayer>()!.IsPlayingClip("bird_startscare"));

        // An empty player on an object that bears the clip's name; the clip itself is played by
        // the bird's own player.
        static ClipPlayer Named(string clip) => new SceneObject(clip).Add<ClipPlayer>();
    }

    [Fact]
    public void What_has_faded_out_is_switched_off_and_comes_back_with_the_first_step()
    {
        var shared = new Material(StandardMaterials.Lit);
        shared.Set("_Alpha", 1);
        var ghost = new SceneObject("ghost").Add<MeshRenderer>();
        ghost.SharedMaterial = shared;
        var fade = ghost.SceneObject.Add<AlphaControl>();

        fade.Alpha = 0;
        Frames(Second);
        Assert.InRange(fade.GetCurAlpha(), 0.3f, 0.45f);
        Frames(5 * Second);
        // Both must be off, the renderer and the fade itself.
        Assert.False(ghost.Enabled || fade.Enabled);

        // Setting Alpha has to wake the fade again, since a disabled component gets no frames of
        // its own.
        fade.Alpha = 1;
        Frames();
        Assert.True(ghost.Enabled);
        // The fade worked on the renderer's own copy; other users of the shared material must not
        // fade along.
        Assert.Equal(1, shared.GetFloat("_Alpha"));
    }

    [Fact]
    public void A_fade_that_ends_under_another_look_reaches_the_material_beneath()
    {
        var ghost = new SceneObject("ghost").Add<MeshRenderer>();
        ghost.SharedMaterial = new Material(StandardMaterials.Lit);
        // Held here because the renderer is about to get other materials, and the fade must still
        // finish on this one.
        var skin = ghost.Material!;
        skin.Set("_Alpha", 1);
        var fade = ghost.SceneObject.Add<AlphaControl>();
        fade.Alpha = 0;
        Frames(6 * Second);

        // Swapped while the ghost is faded out, so the way back begins under the other look.
        ghost.Materials = [new Material(StandardMaterials.Lit)];
        fade.Alpha = 1;
        Frames(Second);
        Assert.Equal((true, 1), (ghost.Enabled, skin.GetFloat("_Alpha")));
    }

    [Fact]
    public void Lightning_waits_flickers_and_rests()
    {
        new SceneObject("storm").Add<flash>().mLight = 0.5f;
        // One value per frame, 240 in all: three dark seconds, then the flicker, and from the
        // sixth second on the steady mLight.
        List<float> light = [.. Enumerable.Range(0, 8 * Second).Select(_ => Next())];

        Assert.All(light[..(3 * Second)], static scale => Assert.Equal(0, scale));
        // Counts different brightnesses, because a flash that held one value would not flicker.
        Assert.InRange(light.Where(static scale => scale is > 0.5f and <= 1.5f).Distinct().Count(), 10, 21);
        Assert.All(light[(6 * Second)..], static scale => Assert.Equal(0.5f, scale));

        float Next()
        {
            Frames();
            Shader.Globals.TryGet(ShaderProperty.Number("_LightFaceScale"), out Vector4 scale);
            return scale.X;
        }
    }

    [Fact]
    public void Indicators_have_their_shapes_and_go_when_their_time_is_over()
    {
        var lines = new SceneObject("lines").Add<IndicatorRender>();
        lines.DrawCircle(Vector3.One, 2, Color.White, 1);
        lines.DrawBound([.. Enumerable.Range(0, 8).Select(static i => new Vector3(i))], Color.White, 0);
        // Three points are not accepted for an ELine: the problem is reported and its line stays
        // without points.
        lines.DrawIndicator(ERenderType.ELine, new Vector3[3], Color.White, 0);

        var shown = SceneObject.FindAll<LineRenderer>();
        // The circle has 25 points for 24 pieces, as the last repeats the first to close it. The
        // box is drawn as one line of 17 points.
        Assert.Equal([25, 17, 0], shown.Select(static line => line.Points.Count));
        Assert.Equal(shown[0].Points[0], shown[0].Points[^1]);
        Assert.Equal(["data format error"], Problems);
        // The two with a time of 0 are gone after a few frames, while the circle has a second to
        // live.
        Frames(3);
        Assert.Single(SceneObject.FindAll<LineRenderer>());
        Frames(Second + 1);
        Assert.Empty(SceneObject.FindAll<LineRenderer>());
    }
}
