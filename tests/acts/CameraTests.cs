/*
 * Drives the camera through the stage that ActFixture sets up and compares what it shows with
 * numbers worked out in the test. Tests of motion set a state on Eye, Rig or Facade, step time
 * with Frame, Frames or Run, and then read positions, component counts and the store's use counts,
 * so cleaning up is covered too. Tests of curves and keyed poses mostly call the data classes
 * directly. World and Time are shared statically, so the "stage" collection keeps these tests from
 * running in parallel with its other classes.
 */
using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using Stage;

namespace Tests.Acts;

/// <summary>The camera's own parts: shakes, curves, effects on the picture, and what it sees.</summary>
[Collection("stage")]
public sealed class CameraTests : ActFixture
{
    private static BrixCamera Facade => World.Camera;

    [Theory]
    [InlineData(15)]
    [InlineData(30)]
    [InlineData(60)]
    public void A_shake_is_the_same_spring_at_every_rate_and_gives_the_camera_back(int rate)
    {
        Time.TargetFrameRate = rate;
        Frames(2);
        var before = Eye.Rotation;
        var pulls = new List<double> { 0 };
        // Reference spring in steps of 1/60 second. The force of 900 acts in the first step alone:
        // speed 900 / 60 = 15, pull 15 / 60 = 0.25. Then the force becomes -250 * 0.25 = -62.5 and
        // the speed is damped to 15 * 0.95 = 14.25, which makes the second pull about 0.470.
        for (double speed = 0, force = 900; pulls.Count <= 61;)
        {
            speed += force / 60;
            pulls.Add(pulls[^1] + speed / 60);
            (force, speed) = (-250 * pulls[^1], speed * (1 - 3 / 60.0));
        }

        Eye.Shake(900, 250, 3, 1, (int)BrixCameraShake.CameraShakeType.HorizontalShake);
        // A hair more than whole steps, so that rounding cannot put one into the next frame.
        Facade.GetComponent<BrixCameraShake>()!.timescale = 1.0001f;
        // At 15 frames a second, frame 1 must show pulls[4]. The loop stops one frame short of a
        // full second, and the run after it passes the end of the shake.
        for (var frame = 1; frame < rate; frame++)
        {
            Frame();
            Assert.Equal(pulls[frame * 60 / rate], Rig.XOffset, 0.001);
        }

        Run(0.3f);
        Assert.Equal((before, 0), (Eye.Rotation, Facade.GetComponentCount()));
    }

    [Fact]
    public void A_shake_that_begins_as_another_is_ended_runs()
    {
        // No frame runs between this stop and the new shake, so the ending of the first has to
        // leave the second alone.
        Perform(Step("CameraShake")).Stop();
        Eye.Shake(900, 250, 3, 1, (int)BrixCameraShake.CameraShakeType.SpinShake);
        Run(0.2f);
        Assert.NotEqual(0, Rig.RotateOffset);
    }

    [Theory]
    [InlineData(15)]
    [InlineData(30)]
    [InlineData(60)]
    public void A_curve_flies_from_where_the_camera_stood_and_gives_it_back(int rate)
    {
        Time.TargetFrameRate = rate;
        Frames(2);
        Store.Add("rise.asset", new CurveHolderNew { mType = MotionType.oncepingpong, posy = Curve.Line(0, 4, 1) });
        var start = Eye.Position;
        // The 200 is a start offset in milliseconds, so the expected time begins at 0.2 plus one
        // frame. The curve climbs 4 units in one second and falls in the next: at 0.5 and at 1.5
        // the height is 2.
        BrixCameraCurve.AddCameraCurve()!.Play("rise", 200);
        Assert.Null(BrixCameraCurve.AddCameraCurve());
        for (var time = 0.2f + 1f / rate; time < 1.99f; time += 1f / rate)
        {
            Frame();
            Near(start + Vector3.UnitY * 4 * (1 - MathF.Abs(1 - time)), Eye.Position);
        }

        Frames(3);
        Near(start, Eye.Position);
        Assert.Equal((0, 0), (Facade.GetComponentCount(), Store.InUseOf("rise.asset")));
    }

    [Fact]
    public void A_curve_that_arrives_after_its_stop_leaves_the_rig_alone()
    {
        // The delay lets Play and Stop both happen before the asset arrives; the late arrival must
        // neither switch off the rig nor stay in use.
        Store.Delay = static () => 3;
        var player = BrixCameraCurve.AddCameraCurve()!;
        player.Play("camera-swoop");
        player.Stop();
        Run(0.3f);
        Assert.Equal((true, 0), (Rig.Enabled, Store.InUseOf("camera-swoop.asset")));
    }

    /// <summary>
    /// The curve's value equals its time from 0 to 2, so x shows where the type folds the time:
    /// once holds the end, loop wraps 4.5 to 0.5, and pingpong runs back, 4 - 3.5 = 0.5, then
    /// forward again from 4.
    /// </summary>
    [Theory]
    [InlineData(MotionType.once, 3, 2)]
    [InlineData(MotionType.loop, 4.5f, 0.5f)]
    [InlineData(MotionType.pingpong, 3.5f, 0.5f)]
    [InlineData(MotionType.pingpong, 4.5f, 0.5f)]
    [InlineData(MotionType.oncepingpong, 2.5f, 1.5f)]
    public void Time_runs_along_a_curve_as_its_type_says(MotionType type, float time, float x) =>
        Assert.Equal(x, new CurveHolderNew { mType = type, posx = Curve.Line(0, 2, 2) }.GetPositionByType(time).X, 0.001f);

    [Fact]
    public void A_curve_is_edited_key_by_key_and_its_copy_is_its_own()
    {
        var curve = new CurveHolderNew();
        // Adding returns the index of the new key in time order, so time 0 goes in before 1.004
        // and gets index 0 as well; a time that already has a key gives -1.
        Assert.Equal((0, 0, -1), (curve.AddKey(1.004f), curve.AddKeyOnlyPos(0, Vector3.One), curve.AddKey(0)));
        curve.ModifyKey(1.004f, Vector3.UnitX, new Vector3(0, 90, 0));
        var copy = new CurveHolderNew(curve);
        curve.RemoveKey(0);
        Assert.Equal([0, 1], copy.GetFixedFrameTimes());
        Near(Vector3.UnitX, Vector3.Transform(Vector3.UnitZ, copy.GetEndRotation()));
        Assert.Equal((Vector3.One, Vector3.UnitX), (copy.GetStartPosition(), curve.GetStartPosition()));
        // Of two entries for the same time the later value wins, and a time that cannot be read,
        // such as "soon", becomes 0.
        Assert.Equal(["0.5", "b", "0", "c"], CurveHolderNew.CoverAnimationDictToList(CurveHolderNew.CoverListToAnimationDict(["0.5", "a", "0.5", "b", "soon", "c"])));
    }

    [Theory]
    [InlineData(BrixCurvInterpolationType.Linear, -1, 0, 0)]
    [InlineData(BrixCurvInterpolationType.Linear, 0.5f, 0.5f, 22.5f)]
    [InlineData(BrixCurvInterpolationType.Linear, 3, 2, 90)]
    [InlineData(BrixCurvInterpolationType.Const, 1.9f, 0, 0)]
    [InlineData(BrixCurvInterpolationType.Bezier, 0.5f, 0.3125f, 22.5f)]
    public void Keyed_poses_are_sampled_between_their_keys(BrixCurvInterpolationType type, float time, float x, float yaw)
    {
        var keys = new BrixCurvController();
        // The type on the earlier key governs the stretch up to the next. At 0.5 of 2 seconds the
        // share is 0.25; Bezier eases the position to 3 * 0.0625 - 2 * 0.015625 = 0.15625 of the
        // way, hence x = 0.3125, while the rotation still turns by a plain quarter, 22.5 degrees.
        keys.KeyFrames.Add(new BrixCurvKeyFrame { Rotation = Quaternion.Identity, PositionInterpolationType = type, RotationInterpolationType = type });
        keys.KeyFrames.Add(new BrixCurvKeyFrame { Time = 2, Position = new Vector3(2, 0, 0), Rotation = Rotations.FromEuler(0, 90, 0) });
        keys.SampleByTime(time, out var place, out var turn, out _);
        Near(new Vector3(x, yaw, 0), place with { Y = Rotations.ToEuler(turn).Y });
    }

    [Fact]
    public void A_key_follows_its_handle_but_not_what_was_set_from_it()
    {
        var handle = new SceneObject("handle").Add<BrixCurvKeyFrameGO>();
        handle.Keyframe = new BrixCurvKeyFrame();
        handle.SetPosition(Vector3.One);
        // Written straight to the transform, the scale reaches the key in the next frame; the
        // position, set through SetPosition, is not copied back.
        handle.Transform.LocalScale = new Vector3(2);
        Frame();
        Assert.Equal((Vector3.Zero, new Vector3(2)), (handle.Keyframe.Position, handle.Keyframe.Scale));
    }

    [Fact]
    public void Points_and_boxes_are_in_view_or_beyond_a_side()
    {
        Eye.DisableMoveCameras();
        (Eye.Position, Eye.Rotation, Eye.Far) = (Vector3.Zero, Quaternion.Identity, 50);
        Assert.Equal(BrixCamera.CLIP_LEFT | BrixCamera.CLIP_TOP | BrixCamera.CLIP_FAR, Facade.ClipWorldPos(new Vector3(-90, 90, 60)));
        Assert.Equal((false, true), (Facade.IsPosVisible(new Vector3(30, 0, 9)), Facade.IsPosZVisible(new Vector3(30, 0, 9))));
        // In order: a box that reaches the middle of the view, one that spans it with all corners
        // outside, one in view but without height, and one beyond the far plane at 50. Testing
        // corners alone would lose the second.
        Bounds[] boxes = [new(new(-90, -1, 9), new(0, 1, 10)), new(new(-90, -1, 9), new(90, 1, 10)), new(new(0, 0, 9), new(1, 0, 10)), new(new(0, 0, 60), new(1, 1, 61))];
        Assert.Equal([true, true, false, false], boxes.Select(Facade.IsAABBVisible));
    }

    [Fact]
    public void A_post_effect_is_made_once_updated_and_disposed_when_it_is_switched_off()
    {
        var effect = Eye.GetPostEffect<Tint>();
        Assert.Same(effect, Eye.GetPostEffect<Tint>());
        Frame();
        Facade.OnRenderPostEffect(new RenderTexture(1, 1), new RenderTexture(1, 1));
        effect.Enabled = false;
        Frame();
        Assert.Equal(["made", "updated", "drawn", "disposed"], effect.Life);

        Eye.SetFog(0.5f, 9, -9999);
        Assert.Equal((0.5f, 9, 100), (Eye.FogIntensity, Eye.FogStart, Eye.FogEnd));
    }

    [Fact]
    public void A_curve_of_angles_becomes_one_of_rotations_with_the_same_keys()
    {
        var curve = new CurveHolderNew { angley = Curve.Line(0, 90, 2), anglex = Curve.Line(30, 0, 2) };

        curve.CoverEulerAnglesToRotation();

        Near(new Vector3(30, 0, 0), Rotations.ToEuler(curve.GetStartRotation()), 0.01f);
        Near(new Vector3(0, 90, 0), Rotations.ToEuler(curve.GetEndRotation()), 0.01f);
    }

    [Fact]
    public void A_carriage_sways_the_camera_both_ways_without_a_jolt_and_rests_in_between()
    {
        Rig.SceneObject.Add<BrixGame.Shake_on_train>();
        List<float> places = [];
        for (var i = 0; i < 1500; i++)
        {
            Frame();
            places.Add(Rig.offSetAdjust.X);
        }

        var steps = places.Zip(places.Skip(1), static (before, now) => now - before).ToList();
        Assert.All(places, static place => Assert.InRange(place, -6, 8));
        Assert.All(steps, static step => Assert.InRange(step, -0.6f, 0.6f));
        Assert.Equal([-1, 0, 1], steps.Select(Math.Sign).Distinct().Order());
    }

    [Fact]
    public void An_animation_keeps_the_keys_of_each_transform_apart()
    {
        var animation = new BrixCurvAnim();
        for (var i = 0; i < 3; i++)
        {
            animation.AddController();
            animation.Controllers[i].KeyFrames.Add(new BrixCurvKeyFrame
            {
                Position = new Vector3(i),
                Scale = new Vector3(9),
                PositionInterpolationType = BrixCurvInterpolationType.Bezier,
                RotationInterpolationType = BrixCurvInterpolationType.Const,
                ScaleInterpolationType = BrixCurvInterpolationType.Linear,
            });
        }

        animation.RemoveController(1);
        // After the removal, index 1 is the controller added last, so its position is (2, 2, 2).
        // The three interpolation types differ so that swapped outputs would be noticed.
        animation.Controllers[1].SampleByIndex2(0, out var place, out _, out var size, out var moving, out var turning, out var growing);

        Assert.Equal((2, new Vector3(2), new Vector3(9)), (animation.Controllers.Count, place, size));
        Assert.Equal((BrixCurvInterpolationType.Bezier, BrixCurvInterpolationType.Const, BrixCurvInterpolationType.Linear), (moving, turning, growing));
    }

    [Fact]
    public void A_post_effect_is_taken_off_by_its_kind()
    {
        var effect = Eye.GetPostEffect<Tint>();
        Frame();

        Facade.RemovePostEffect<Tint>();
        Facade.RemovePostEffect<Tint>();
        Frame();

        Assert.Equal(["made", "updated", "disposed"], effect.Life);
    }

    [Fact]
    public void Leaving_a_scene_replaces_its_camera_at_once_by_a_plain_one_that_can_get_a_rig()
    {
        var old = Rig.SceneObject;

        Facade.LeaveScene();
        Assert.True(old.IsDestroyed);
        Eye.Position = new Vector3(1, 2, 3);
        Facade.StopCameraControlMove();
        Frame();
        Assert.Equal(new Vector3(1, 2, 3), Camera.Main!.Transform.Position);

        Facade.CheckBrixCameraControl();
        // The second check must find the rig that the first has made, since Assert.Single below
        // allows just one.
        Facade.CheckBrixCameraControl();
        Facade.ShakeOffset = Vector3.UnitY;
        Assert.Equal(Vector3.UnitY, Assert.Single(Camera.Main.SceneObject.GetAll<BrixCameraControl>()).mShakeOffset);
    }

    /// <summary>
    /// Logs the calls made on it in order, so that a test can compare its whole life with one list.
    /// "drawn" stands for UpdateMaterialParameter, which is called while the picture is rendered.
    /// </summary>
    private sealed class Tint : IBrixPostEffect
    {
        public List<string> Life { get; } = [];

        public bool Enabled { get; set; } = true;

        public Material? EffectMaterial { get; private set; }

        public void Initialize(LightFaceEffect lfe)
        {
            EffectMaterial = StandardMaterials.Copy;
            Life.Add("made");
        }

        public void UpdateMaterialParameter() => Life.Add("drawn");

        public void Update(LightFaceEffect lfe) => Life.Add("updated");

        public void Dispose() => Life.Add("disposed");
    }
}
