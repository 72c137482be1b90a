/*
 * Checks how curves, clips and the ClipPlayer move a small skeleton, frame by frame. Slide and
 * Turn make clips whose pose at a given time is easy to work out; a test adds them, starts them,
 * lets Frames pass and reads the bones. The expected numbers fit thirty frames a second, with a
 * clip's first frame showing its start: after 16 frames 15/30 s have passed, half of a one-second
 * clip.
 */
using System.Numerics;
using Stage;

namespace Tests.Stage;

[Collection("stage")]
public sealed class AnimationTests : StageFixture
{
    private readonly SceneObject model;
    private readonly ClipPlayer player;
    private readonly Transform hip, arm;

    public AnimationTests()
    {
        // The names form the paths that the tracks use: "hip/arm" is looked up from model, which
        // carries the player.
        model = new SceneObject("model");
        hip = new SceneObject("hip", model).Transform;
        arm = new SceneObject("arm", hip.SceneObject).Transform;
        player = model.Add<ClipPlayer>();
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(0.25f, 0.15625f)]
    [InlineData(0.5f, 0.5f)]
    [InlineData(2, 1)]
    [InlineData(-1, 0)]
    public void A_curve_is_smooth_between_its_keys_and_holds_its_ends(float time, float value)
    {
        // The keys come last first, so the curve has to sort them. With flat ends the value is 3t²
        // - 2t³: at 0.25 that is 0.1875 - 0.03125 = 0.15625.
        var curve = new Curve(new Keyframe(1, 1), new Keyframe(0, 0));
        Assert.Equal(value, curve.Evaluate(time), 5);
    }

    [Theory]
    [InlineData(WrapMode.Loop, 2.25f, 0.25f)]
    [InlineData(WrapMode.Loop, -0.25f, 0.75f)]
    [InlineData(WrapMode.PingPong, 1.25f, 0.75f)]
    [InlineData(WrapMode.PingPong, -0.25f, 0.25f)]
    [InlineData(WrapMode.ClampForever, 1.25f, 1)]
    public void A_curve_wraps_outside_its_keys(WrapMode mode, float time, float value)
    {
        // On a line from 0 to 1 the value equals the wrapped time: PingPong turns 1.25 back to
        // 0.75, and Loop turns -0.25 into 0.75.
        var curve = Curve.Line(0, 1);
        (curve.Before, curve.After) = (mode, mode);
        Assert.Equal(value, curve.Evaluate(time), 5);
    }

    [Fact]
    public void A_clip_that_plays_once_ends_in_its_last_pose_and_the_queued_one_follows()
    {
        player.Add(Slide("go", 1, 0, 10));
        player.Add(Slide("rest", 1, 10, 20, WrapMode.Loop));
        player.Play("go");
        player.PlayQueued("rest");

        Frames(16);
        Assert.Equal(5, hip.LocalPosition.X, 2);
        Assert.False(player.IsPlayingClip("rest"));

        // Now 35/30 s have passed: "go" ended at 1 s, and "rest" is about 0.17 s in, near 11.7.
        Frames(20);
        Assert.False(player.IsPlayingClip("go"));
        Assert.True(player.IsPlayingClip("rest"));
        Assert.InRange(hip.LocalPosition.X, 10, 13);

        // Play ends "rest" as well, so stopping "go" leaves nothing running.
        player.Play("go");
        player.Stop("go");
        Frames(3);
        Assert.False(player.IsPlaying);
    }

    [Fact]
    public void A_clip_without_follower_leaves_its_last_pose()
    {
        player.Add(Slide("go", 1, 0, 10));
        player.Play("go");
        Frames(40);
        Assert.False(player.IsPlaying);
        // The match is exact although the last frame lies beyond the end, so the end pose itself
        // must be written before the clip stops.
        Assert.Equal(10, hip.LocalPosition.X);
    }

    [Fact]
    public void A_cross_fade_moves_from_one_clip_to_the_other_in_its_time()
    {
        player.Add(Slide("a", 1, 0, 0, WrapMode.Loop));
        player.Add(Slide("b", 1, 10, 10, WrapMode.Loop));
        player.Play("a");
        Frames();
        player.CrossFade("b");
        var steps = new List<float>();
        for (var i = 0; i < 10; i++)
        {
            Frames();
            steps.Add(hip.LocalPosition.X);
        }
        // The fade takes nine frames, 0.3 s at thirty a second, and the first of them already
        // shows a ninth of the way from 0 to 10.
        Assert.Equal(10f / 9, steps[0], 2);
        Assert.Equal(steps.Order(), steps);
        Assert.Equal(10, steps[^1], 3);
        Assert.False(player.IsPlayingClip("a"));
    }

    [Fact]
    public void A_queued_cross_fade_is_complete_when_the_clip_before_it_ends()
    {
        player.Add(Slide("hit", 1, 0, 0));
        player.Add(Slide("stand", 1, 10, 10, WrapMode.Loop));
        player.CrossFade("hit");
        player.CrossFadeQueued("stand");
        // The fade begins 0.3 s before "hit" ends: after 20 frames (0.63 s) it has not started,
        // after 26 (0.83 s) it is under way, after 34 (1.1 s) it is complete.
        Frames(20);
        Assert.Equal(0, hip.LocalPosition.X);
        Frames(6);
        Assert.InRange(hip.LocalPosition.X, 1, 9);
        Frames(8);
        Assert.Equal(10, hip.LocalPosition.X, 3);
    }

    [Fact]
    public void A_higher_layer_moves_only_the_bones_it_is_mixed_to()
    {
        player.Add(Turn("walk", 0));
        player.Add(Turn("wave", 90));
        var wave = player["wave"]!;
        wave.Layer = 2;
        wave.AddMixing(arm);
        player.Play("walk");
        player.Play("wave");
        Frames(2);
        Assert.Equal(0, hip.LocalEuler.Y, 2);
        Assert.Equal(90, arm.LocalEuler.Y, 2);

        // Half the weight leaves the other half to the layer below: 0.5 * 90 + 0.5 * 0 = 45.
        wave.Weight = 0.5f;
        Frames();
        Assert.Equal(45, arm.LocalEuler.Y, 1);

        // Without a mixing entry the clip moves all its bones again, so the hip turns too.
        wave.RemoveMixing(arm);
        wave.Weight = 1;
        Frames();
        Assert.Equal(90, hip.LocalEuler.Y, 2);
    }

    [Fact]
    public void An_additive_clip_comes_on_top_and_does_not_pile_up()
    {
        player.Add(Slide("stand", 1, 3, 3, WrapMode.Loop));
        player.Add(Slide("lean", 1, 5, 7, WrapMode.ClampForever));
        player["lean"]!.IsAdditive = true;
        player["lean"]!.Layer = 1;
        player.Play("stand");
        player.Play("lean");
        Frames(40);
        // An additive clip adds its distance from its own first pose: 7 - 5 = 2 on top of 3. If it
        // built on the frame before, 40 frames would carry the hip far beyond 5. Without "stand"
        // the 2 lies on the hip's starting place, 0.
        Assert.Equal(5, hip.LocalPosition.X, 3);
        player.Stop("stand");
        Frames(5);
        Assert.Equal(2, hip.LocalPosition.X, 3);
    }

    [Fact]
    public void A_clip_changes_numbers_of_components_and_tells_them()
    {
        var light = arm.SceneObject.Add<Lantern>();
        // "Tint.A" changes one part of a property and must leave G alone, Count is an int, and the
        // track for "Missing" finds no property and is passed over.
        player.Add(new AnimationClip("glow", 1, values:
        [
            new ValueTrack("hip/arm", "Lantern", "Strength", Curve.Line(0, 2)),
            new ValueTrack("hip/arm", "Lantern", "Tint.A", Curve.Line(1, 0)),
            new ValueTrack("hip/arm", "Lantern", "Count", Curve.Line(0, 10)),
            new ValueTrack("hip/arm", "Lantern", "Missing", Curve.Line(0, 10)),
        ]));
        ComponentTypes.Register(typeof(Lantern));
        player.Play("glow");
        Frames(16);
        Assert.Equal(1, light.Strength, 2);
        Assert.Equal(0.5f, light.Tint.A, 2);
        Assert.Equal(1, light.Tint.G);
        // The curve is at 5 here, but a time just short of 0.5 s cut down to an int gives 4.
        Assert.InRange(light.Count, 4, 5);
        // OnAnimated comes once a frame, not once for each track.
        Assert.Equal(16, light.Told);
    }

    [Fact]
    public void The_default_clip_starts_by_itself_and_unknown_names_are_ignored()
    {
        player.DefaultClip = Slide("idle", 1, 0, 1, WrapMode.Loop);
        var copy = model.Clone().Get<ClipPlayer>()!;
        Assert.True(copy.IsPlayingClip("idle"));
        Assert.False(copy.Play("nothing"));
        Assert.False(copy.CrossFadeQueued("nothing"));
        Assert.True(copy.IsPlayingClip("idle"));
    }

    [Fact]
    public void What_no_camera_sees_is_moved_only_when_asked_or_at_its_end()
    {
        var camera = new SceneObject("camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        model.Add<MeshRenderer>().Mesh = Quads.Make(new Rect(0, 0, 1, 1), default);
        player.Add(Slide("go", 2, 0, 10));
        player.Play("go");
        Frames(5);
        Assert.True(hip.LocalPosition.X > 0);

        model.Transform.Position = new Vector3(1000, 0, 0);
        Frames(3);
        var last = hip.LocalPosition.X;
        Frames(20);
        Assert.Equal(last, hip.LocalPosition.X);
        player.AlwaysAnimate = true;
        Frames();
        // The clip's time ran on unseen: 21 frames at 5 units a second are 3.5 units, and they
        // show at once when the bones are moved again.
        Assert.True(hip.LocalPosition.X > last + 3);
        player.AlwaysAnimate = false;
        // The clip ends while nobody sees it, and its end pose is written all the same.
        Frames(60);
        Assert.Equal(10, hip.LocalPosition.X);
    }

    [Fact]
    public void The_first_rule_that_holds_says_what_the_animator_plays()
    {
        player.Add(Slide("stand", 1, 0, 0, WrapMode.Loop));
        player.Add(Slide("run", 1, 0, 0, WrapMode.Loop));
        var animator = model.Add<Animator>();
        // A rule without a Parameter holds for any value, so it stands last; in front it would
        // hide "run".
        animator.Rules = [new AnimatorRule { Parameter = "MoveTime", Min = 0.5f, Clip = "run" }, new AnimatorRule { Clip = "stand" }];
        Frames(2);
        Assert.True(player.IsPlayingClip("stand"));
        animator.SetFloat("MoveTime", 1);
        Frames(12);
        Assert.True(player.IsPlayingClip("run"));
        Assert.False(player.IsPlayingClip("stand"));
    }

    [Fact]
    public void Playing_allocates_nothing()
    {
        player.Add(Turn("a", 30));
        player.Add(Slide("b", 1, 0, 1, WrapMode.Loop));
        player.Play("a");
        player["b"]!.Layer = 1;
        player.Play("b");
        // The first frames may allocate while the player sets itself up, so counting starts after
        // them. The 100 steps below make 3 s, which takes both loops over their seam.
        Frames(5);
        var before = Allocations.Begin();
        for (var i = 0; i < 100; i++)
            player.Animate(0.03f);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    [Fact]
    public void An_additive_clip_adds_to_the_numbers_of_components_too()
    {
        ComponentTypes.Register(typeof(Lantern));
        var light = arm.SceneObject.Add<Lantern>();
        light.Strength = 3;
        player.Add(new AnimationClip("flare", 1, values: [new ValueTrack("hip/arm", "Lantern", "Strength", Curve.Line(5, 7))]) { Wrap = WrapMode.ClampForever });
        player["flare"]!.IsAdditive = true;

        player.Play("flare");
        Frames(50);

        // The same sum as for bones: 3 from the component and 7 - 5 from the clip.
        Assert.Equal(5, light.Strength, 3);
    }

    private static AnimationClip Slide(string name, float length, float from, float to, WrapMode wrap = WrapMode.Once)
    {
        // Both keys get the average rise as their slope, which makes the curve between them a
        // straight line: from 0 to 10 in 1 s it is at 5 after 0.5 s.
        var slope = new Vector3(to - from, 0, 0) / length;
        var curve = new VectorCurve([new VectorKey(0, new Vector3(from, 0, 0), slope, slope), new VectorKey(length, new Vector3(to, 0, 0), slope, slope)]);
        return new AnimationClip(name, length, [new BoneTrack("hip") { Position = curve }]) { Wrap = wrap };
    }

    private static AnimationClip Turn(string name, float degrees)
    {
        var curve = VectorCurve.Through([(0, new Vector3(0, degrees, 0))]);
        return new AnimationClip(name, 1, [new BoneTrack("hip") { Rotation = curve }, new BoneTrack("hip/arm") { Rotation = curve }]) { Wrap = WrapMode.Loop };
    }

    private sealed class Lantern : Component
    {
        public float Strength { get; set; }

        public Color Tint { get; set; } = Color.White;

        public int Count { get; set; }

        public int Told { get; private set; }

        protected internal override void OnAnimated() => Told++;
    }
}
