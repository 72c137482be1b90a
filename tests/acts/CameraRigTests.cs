/*
 * Checks where the camera stands, frame by frame, against formulas worked out in the tests.
 * SceneRig and EngineRig each put a rig on the same camera, aim it at the target and call Settle,
 * after which a test can compute the time from its frame number and the rate. Follower builds on
 * SceneRig and switches it to following. The scene rig rests at radius 5 and height 5, so at angle
 * 0 the eye is at (0, 5, 5); the engine rig starts on the opposite side.
 */
using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using Stage;
using Tests.Stage;

namespace Tests.Acts;

/// <summary>The paths of both rigs, held against their formulas.</summary>
[Collection("stage")]
public sealed class CameraRigTests : StageFixture
{
    private readonly Camera camera;
    private readonly Transform target;

    public CameraRigTests() => (camera, target) = (new SceneObject("camera").Add<Camera>(), new SceneObject("target").Transform);

    public static TheoryData<int> Rates => [15, 30, 60];

    private Vector3 Eye => camera.Transform.Position;

    [Theory]
    [MemberData(nameof(Rates))]
    public void A_transition_waits_moves_evenly_turns_the_short_way_and_hands_back(int rate)
    {
        // The goal of 350.7 counts as 350, its fraction dropped: from 10 the short way is 20
        // degrees back, not 340 ahead. The height follows 5 + 15t - 4.9t^2, reaches 10 after about
        // 0.38 s and is held there, though the parabola alone would sink below 10 again after 2.7
        // s. The radius waits a second and then grows from 5 to 10 in two.
        var rig = SceneRig(rate, angle: 10);
        rig.SmoothRadius(10, 1, 2);
        rig.SmoothAngle(350.7f, 0, 1);
        rig.SmoothYAcceleration(10, 0, 0, -9.8f, 15);
        for (var frame = 1; frame <= 3 * rate; frame++)
        {
            Frames();
            var time = frame / (float)rate;
            var radius = 5 + 5 * Math.Clamp((time - 1) / 2, 0, 1);
            var angle = float.DegreesToRadians(10 - 20 * MathF.Min(time, 1));
            var height = time < 1 ? MathF.Min(10, 5 + 15 * time - 4.9f * time * time) : 10;
            Near(new Vector3(radius * MathF.Sin(angle), height, radius * MathF.Cos(angle)), Eye);
            Near(Vector3.Normalize(-Eye), camera.Transform.Forward);
        }

        Frames(2);
        Assert.Equal(ECameraBehaviourType.ENormal, rig.CurCameraBehaviourType);
    }

    /// <summary>
    /// Fifteen frames are 0.5 s, which the doubled clock counts as 1 s of 2, so both values are
    /// half-way: the size at 7 between 5 and 9, the angle 175 of the 350 degrees that lead
    /// backwards from 10 to 20.
    /// </summary>
    [Fact]
    public void The_long_way_round_a_quicker_clock_and_an_orthographic_size()
    {
        camera.IsOrthographic = true;
        var rig = SceneRig(30, angle: 10);
        (rig.accelerateTime, rig.accelerateScale) = (1.99f, 2);
        rig.SmoothOrSize(9, 0, 2);
        rig.SmoothAngle2(20, 0, 2);
        Frames(15);
        Assert.Equal(float.DegreesToRadians(10 - 175), rig.angle, 0.001f);
        Assert.Equal(7, camera.OrthographicSize, 0.001f);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    [InlineData(-3)]
    public void However_often_it_was_turned_round_by_hand_the_camera_takes_the_shorter_way(int turns)
    {
        var rig = SceneRig(30, angle: 10);
        rig.angle += turns * MathF.Tau;
        var area = Area(target.Position, radius: 8);
        // From 10 to 39 is 29 degrees, from 39 back to 350 is 49, and the long way from 350 to 0
        // is 350, however many whole turns lie on the angle.
        area.trsAngle = new() { value = float.DegreesToRadians(39), timeLong = 1 };
        Assert.Equal(29, DegreesTurned(), 0.2f);

        rig.SmoothAngle(350, 0, 1);
        rig.SmoothY(6, 0, 1);
        Assert.Equal(49, DegreesTurned(), 0.2f);
        rig.SmoothAngle2(0, 0, 1);
        Assert.Equal(350, DegreesTurned(), 0.2f);

        float DegreesTurned()
        {
            // Summing the turn of each frame shows a needless full circle, which start and end
            // alone would hide. The 45 frames are 1.5 s and outlast the moves of 1 s.
            var sum = 0f;
            for (var frame = 0; frame < 45; frame++)
            {
                var before = Eye.Flat();
                Frames();
                sum += Rotations.Angle(before, Eye.Flat());
            }

            return sum;
        }
    }

    [Fact]
    public void A_way_there_and_back_ends_where_it_began_however_often_it_is_taken()
    {
        var rig = SceneRig(30, angle: 180);
        for (var round = 0; round < 8; round++)
        {
            var before = rig.RestingOrbit;
            rig.SmoothAngle(90, 0, 0.6f);
            Frames(30);
            // One frame ends a hair before the goal, and is taken for the last.
            rig.SmoothAngle(float.RadiansToDegrees(before.Angle), 0, 0.6001f);
            Frames(30);
        }

        Near(new Vector3(0, 5, -5), Eye, 0.01f);
    }

    /// <summary>
    /// Compared without a tolerance, for -720 to 719: -90 must give the very float that 270 does.
    /// </summary>
    [Fact]
    public void Whole_degrees_stay_what_they_are() =>
        Assert.All(Enumerable.Range(-720, 1440), static degrees =>
            Assert.Equal(float.DegreesToRadians((degrees + 720) % 360), CameraControl.NormalizeAngle(float.DegreesToRadians(degrees))));

    [Theory]
    [MemberData(nameof(Rates))]
    public void The_look_at_point_trails_a_walker_on_a_spring_or_is_carried_along(int rate)
    {
        var rig = SceneRig(rate);
        double place = 0, speed = 0;
        for (var frame = 1; frame <= rate; frame++)
        {
            var goal = 4.0 * frame / rate;
            target.Position = new Vector3((float)goal, 0, 0);
            Frames();
            // One step of a critically damped spring with a smooth time of 0.5 s. x is 4 / rate,
            // and decay is a polynomial close to e^-x: at 30 frames a second they are 0.133 and
            // 0.875. Place and speed carry over from frame to frame, and pull must be taken from
            // their old values.
            var x = 2 / 0.5 / rate;
            var decay = 1 / (1 + x + 0.48 * x * x + 0.235 * x * x * x);
            var pull = (speed + 4 * (place - goal)) / rate;
            (speed, place) = ((speed - 4 * pull) * decay, goal + (place - goal + pull) * decay);
            Near(new Vector3((float)place, 5, 5), Eye);
        }

        rig.isSmooth = false;
        Frames(5 * rate);
        target.Position += new Vector3(10, 0, 0);
        Frames();
        Near(new Vector3(14, 5, 5), Eye);
    }

    [Fact]
    public void The_field_of_view_steps_past_its_goal_and_offsets_glide_to_theirs()
    {
        var rig = SceneRig(30);
        (rig.Fov, rig.OffsetSmoothTime, rig.OffsetSmoothTo) = (60.5f, 1, new Vector3(0, 3, 0));
        rig.OffSetAdjustSmoothTo = Vector3.UnitX;
        Frames(14);
        Assert.Equal(60.6f, rig.Fov, 0.001f);
        Near(new Vector3(0, 1.5f, 0), rig.offSet);
        Frames(20);
        Near(new Vector3(1, 5, 5), Eye);
        Assert.Equal(["camera offSetAdjustSmoothTo time can not be zero"], Problems);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void The_intro_gives_the_camera_back_however_it_ends(int ending)
    {
        var rig = SceneRig(30);
        rig.clip = Builder.Models.ClipCompiler.Build("clip 1 once\n. move 0 0 0 -4, 1 0 0 0", "intro.anim");
        rig.PlayAnimation();
        Frames(2);
        Assert.InRange(Eye.Length(), 10.5f, 11.1f);
        // The clip runs out by itself, a smoothing call breaks in, or the target goes inactive. In
        // each case the camera must no longer be the target's child, be active and stand at its
        // resting place.
        if (ending == 1)
            rig.SmoothY(5, 0, 0.1f);
        else if (ending == 2)
            target.SceneObject.SetActive(false);

        Frames(40);
        Assert.Equal((null, 0, true), (camera.Transform.Parent, target.ChildCount, camera.IsActive));
        Near(new Vector3(0, 5, 5), Eye);
    }

    [Theory]
    [MemberData(nameof(Rates))]
    public void The_following_camera_waits_a_second_and_swings_behind_in_two_steps_a_frame(int rate)
    {
        var follower = Follower(rate);
        follower.mStartFollowTime = 0.99f;
        target.Forward = Vector3.UnitX;
        double angle = 0, speed = 0;
        for (var frame = 1; frame <= 4 * rate; frame++)
        {
            target.Position += Vector3.UnitX / rate;
            Frames();
            // The walk is towards +X, so behind is at -90 degrees and the angle falls. Speed gains
            // 5 a second, and each frame applies it twice. At the last frame the swing has covered
            // 46 to 48 degrees, depending on the rate, so the formula needs no case for arriving.
            if (frame >= rate)
                angle -= 2 * (speed += 5.0 / rate) / rate;
            var (sin, cos) = Math.SinCos(double.DegreesToRadians(angle));
            Near(target.Position + new Vector3((float)(5 * sin), 5, (float)(5 * cos)), Eye);
        }
    }

    [Fact]
    public void A_drag_turns_and_tilts_and_a_pinch_keeps_to_the_limits()
    {
        var follower = Follower(30);
        follower.ResetParam(target, 4, 3.5f, float.DegreesToRadians(175), Vector3.Zero, false);
        follower.UpdateCameraRot(100, 100);
        // 175 degrees and 10 more pass the half-turn and read as -175. TurnDir takes the shorter
        // way too: from 170 to -170 is 20 degrees upwards, hence 1.
        Near(new Vector3(5, 31.87f, -175), new Vector3(follower.CurDistance, follower.CurVertDegree, follower.CurHoriDegree));
        follower.UpdateCameraZoom(50);
        Assert.Equal(15, follower.CameraPosition.Length(), 0.001f);
        Assert.Equal((1, -1), (FollowTarget.TurnDir(170, -170), FollowTarget.TurnDir(10, -10)));
    }

    [Theory]
    [MemberData(nameof(Rates))]
    public void The_following_camera_comes_in_front_of_a_wall_and_stays_that_near(int rate)
    {
        // The wall covers x from 2 to 6 and z from 2 to 2.5, between the target at z = 0 and the
        // eye at 5. The target walks on to x = 8, and the eye must stay at the depth of the near
        // face even there.
        var wall = new SceneObject("wall") { Layer = LayerDef.CameraObstacle }.Add<BoxCollider>();
        (wall.Size, wall.Transform.Position) = (new Vector3(4, 20, 0.5f), new Vector3(4, 0, 2.25f));
        var follower = Follower(rate);
        follower.mEnableFollow = false;
        for (var frame = 1; frame <= 4 * rate; frame++)
        {
            target.Position += Vector3.UnitX * 2 / rate;
            Frames();
            // It closes in at its own speed, which takes a fifth of a second.
            if (target.Position.X > 2.5f)
                Assert.Equal(2, Eye.Z, 0.01f);
        }
    }

    [Fact]
    public void An_area_takes_the_camera_and_gives_it_back_and_a_gate_opens_one_way()
    {
        var rig = SceneRig(30);
        Area(new Vector3(10, 9, 0), radius: 8);
        var gate = Area(new Vector3(20, 0, 0), radius: 12);
        (gate.etype, gate.edir) = (CameraTransitionArea.ETransitionType.CircleDirt, CameraTransitionArea.ETransitionDir.Left2Right);
        // Each area reaches 3 to either side: 7 to 13 and 17 to 23. The first lies 9 high, which
        // does not count. Leaving it gives 5 back, while the gate, crossed from left to right,
        // keeps its 12. The way back through the gate changes nothing, which the 6 set by hand
        // then shows.
        Assert.Equal([5, 8, 5, 12, 12], new[] { 5, 9, 15, 19, 25 }.Select(RadiusAt));
        rig.radius = 6;
        Assert.Equal([6, 6], new[] { 21, 15 }.Select(RadiusAt));

        CameraTransitionArea.ResetCameraParam(new Vector3(9, 0, 0), 0.1f);
        Assert.Equal(8, RadiusAt(15));
        StageObject.Destroy(rig);
        CameraTransitionArea.ResetCameraParam(new Vector3(9, 0, 0), 0.1f);
        Assert.Empty(Problems);

        float RadiusAt(int x)
        {
            target.Position = new Vector3(x, 0, 0);
            Frames(20);
            return MathF.Round(rig.radius, 3);
        }
    }

    [Theory]
    [MemberData(nameof(Rates))]
    public void The_engine_rig_orbits_evenly_from_as_far_as_the_screen_asks(int rate)
    {
        var rig = EngineRig(rate);
        rig.SetDistance(20, 2, ETransitionType.ELerp);
        rig.SetHoriAngle(90, 2, ETransitionType.ELerp);
        rig.SetVertAngle(30, 0, ETransitionType.ESoon);
        for (var frame = 1; frame < 2 * rate; frame++)
        {
            Frames();
            var share = frame / (2f * rate);
            // The distance is meant for a 16:9 screen and grows as the screen gets narrower, by
            // 4/3 at 4:3. The 0.866 and 0.5 below are cosine and sine of the 30 degrees set at
            // once.
            var distance = (10 + 10 * share) * 16 / 9 / (Screen.Size.X / Screen.Size.Y);
            var (sin, cos) = MathF.SinCos(share * MathF.PI / 2);
            Near(distance * new Vector3(-sin * 0.8660254f, 0.5f, -cos * 0.8660254f), Eye);
        }
    }

    [Fact]
    public void A_value_set_at_once_ends_its_transition_and_frozen_axes_stay()
    {
        var rig = EngineRig(30);
        rig.SetDistance(20, 1, ETransitionType.ESmooth);
        rig.SetFov(40, 0.2f, ETransitionType.ESmooth);
        rig.SetHoriAngle(90, 1, ETransitionType.ESoon);
        rig.SetVertAngle(45, 0, ETransitionType.ESoon);
        rig.FrozenCamera(FrozenAxes.XY);
        Frames(5);
        rig.SetDistance(3, 0, ETransitionType.ESmooth);
        Frames(60);
        Near(new Vector3(3, 40, 0), new Vector3(rig.mDistance, rig.mFov, rig.mHoriAngle), 0.002f);
        Assert.Equal((0, 60), (Eye.Y, camera.FieldOfView));
    }

    [Theory]
    [MemberData(nameof(Rates))]
    public void A_revert_arrives_at_its_pose_and_not_beyond(int rate)
    {
        var rig = EngineRig(rate);
        rig.SetTarget(null, smooth: false);
        var start = Eye;
        // 0.81 s is no whole number of frames at any of the rates, so an unchecked last frame
        // would overshoot. The position starts from where the eye is, rotation and field of view
        // from the values passed in.
        rig.SetRevert(Vector3.One, Quaternion.Identity, 30, Rotations.FromEuler(0, 90, 0), 60, 0.81f);
        Frames(rate * 2 / 5);
        Near(Vector3.Lerp(start, Vector3.One, 0.4f / 0.81f), Eye);
        Assert.Equal(90 * 0.41f / 0.81f, camera.Transform.Euler.Y, 0.01f);
        Frames(rate);
        Near(Vector3.One, Eye);
        Assert.Equal(30, camera.FieldOfView);
    }

    [Fact]
    public void The_engine_rig_only_turns_or_keeps_to_its_rail()
    {
        var rig = EngineRig(30);
        var start = Eye;
        (rig.m_manualCameraType, target.Position) = (ECameraControlType.OnlyFocusTarget, Vector3.UnitX);
        Frames(2);
        Near(Vector3.Normalize(Vector3.UnitX - start), camera.Transform.Forward);
        Assert.Equal(start, Eye);

        (rig.m_manualCameraType, rig.CameraTransitionBounds) = (ECameraControlType.TransitionOnOrbitAndForcusTarget, Bounds.Around(new Vector3(0, 5, 0), new Vector3(20, 4, 8)));
        rig.SetHoriAngle(360, 2, ETransitionType.ELerp);
        for (var frame = 0; frame < 60; frame++)
        {
            Frames();
            // The bounds are 20 by 8, so the rail keeps a distance of 4 from a line between x = -6
            // and 6. It runs at the top of the bounds, at 5 + 2 = 7.
            Near(new Vector3(4, 7, 0), new Vector3(float.Hypot(MathF.Max(0, MathF.Abs(Eye.X) - 6), Eye.Z), Eye.Y, 0));
        }
    }

    [Theory]
    [InlineData(10, 4, 0, 1, 0, 4)]
    [InlineData(10, 4, 9, 3, 9.2f, 2.4f)]
    [InlineData(10, 4, -20, 0, -10, 0)]
    [InlineData(10, 4, -6, 9, -6, 4)]
    [InlineData(4, 10, 3, -9.5f, 2.4f, -9.2f)]
    [InlineData(2, 2, 0, 9, 0, 2)]
    public void Every_point_has_its_place_on_the_rail(float halfWidth, float halfHeight, float x, float y, float railX, float railY)
    {
        var rail = new RoundConnerRectangle();
        // Two opposite corners span the rail; of the second, a Vector3, x and z count and the
        // height of 7 does not.
        rail.UpdatePoint(new Vector2(halfWidth, -halfHeight));
        rail.UpdatePoint(new Vector3(-halfWidth, 7, halfHeight));
        Near(new Vector3(railX, railY, 0), new Vector3(rail.ClosestPointOnRectangle(new Vector2(x, y)), 0));
    }

    private CameraControl SceneRig(int rate, float angle = 0)
    {
        var rig = camera.SceneObject.Add<CameraControl>();
        rig.angle = float.DegreesToRadians(angle);
        rig.SetTarget(target);
        Settle(rate);
        return rig;
    }

    private FollowTarget Follower(int rate)
    {
        var rig = SceneRig(rate);
        rig.CurCameraBehaviourType = ECameraBehaviourType.EFollow;
        Frames();
        return rig.FollowTarget;
    }

    private BrixCameraControl EngineRig(int rate)
    {
        var rig = camera.SceneObject.Add<BrixCameraControl>();
        rig.SetTarget(target, smooth: false);
        Settle(rate);
        return rig;
    }

    private CameraTransitionArea Area(Vector3 place, float radius)
    {
        // Built inactive, so that its values are in place when it is switched on. The area itself
        // reaches 3; the radius passed in is the one it gives the camera.
        var area = new SceneObject("area", active: false).Add<CameraTransitionArea>();
        (area.Transform.Position, area.radius, area.target) = (place, 3, target);
        (area.trsRadiusValue, area.trsRadiusTimeLong, area.trsYValue) = (radius, 0.3f, 5);
        area.SceneObject.SetActive(true);
        return area;
    }

    /// <summary>Until the smoothed frame time is that of the rate.</summary>
    private void Settle(int rate)
    {
        Time.TargetFrameRate = rate;
        Frames(80);
    }
}
