/*
 * Drops people and a crate and checks where and how they come to rest. RagdollBuilder puts bodies,
 * colliders and joints on the bones; MyRagdoll adds stored shapes, forces and a way back to
 * standing, and Entity pushes a person as the game does. The tests build the ragdoll, let frames
 * pass and then look at heights, sleep, joint limits and the number of components. AnchorOf,
 * TurnOf and TwistOf measure a joint against the body it hangs on.
 */
using System.Numerics;
using BrixEngine;
using BrixEngine.Editor.BrixEngine.util;
using BrixEngine.Implement;
using Stage;

namespace Tests.Bodies;

[Collection("stage")]
public sealed class RagdollTests : FigureFixture
{
    private const int Second = 30;

    [Theory]
    [InlineData(false, 0)]
    [InlineData(false, 6)]
    [InlineData(true, 6)]
    [InlineData(true, 10_000)]
    [InlineData(true, 10_000, 7.2f, 1.2f)] // These falls catch a forearm on the body.
    public void A_pushed_person_falls_stays_above_the_ground_and_rests_with_her_joints_in_order(bool onTriangles, float push, float firstDegrees = 0, float step = 45)
    {
        Floor(onTriangles);
        // Without a push one fall is enough, as the direction does not matter. Otherwise there are
        // eight, by default 0, 45 and so on to 315 degrees; the last row goes from 7.2 in steps of
        // 1.2.
        for (var degrees = firstDegrees; degrees < firstDegrees + (push > 0 ? 8 * step : 1); degrees += step)
        {
            var person = Person();
            // Starts her slightly above the floor, so that no part begins inside it.
            person.Transform.Position += 0.05f * Vector3.UnitY;
            var direction = Vector3.Transform(Vector3.UnitZ, Rotations.About(Vector3.UnitY, degrees));
            Push(person, direction, push);
            var bodies = person.GetAllInChildren<Body>();
            // Taken before the first frame of the fall: the anchors and turns of the standing pose
            // are what the end is measured against.
            var joints = person.GetAllInChildren<Joint>().ConvertAll(static joint => (joint, Anchor: AnchorOf(joint), Zero: TurnOf(joint)));

            // Runs for one frame at least and ten seconds at most, and ends early once all bodies
            // sleep.
            for (var frame = 0; frame < 10 * Second && (frame == 0 || !bodies.TrueForAll(static body => body.IsAsleep)); frame++)
            {
                Frames();
                Assert.All(bodies, static body => Assert.True(body.Transform.Position.Y > -0.15f, $"{body.Name} is in the ground"));
            }

            Assert.True(bodies.TrueForAll(static body => body.IsAsleep), $"pushed at {degrees} degrees she still moves");
            Assert.InRange(Bone(person, "Bip01 Pelvis").Position.Y, 0, 0.45f);
            foreach (var (joint, anchor, zero) in joints)
            {
                // A joint that holds keeps its place on the connected body; a centimetre of
                // stretch is allowed.
                Assert.InRange(Vector3.Distance(anchor, AnchorOf(joint)), 0, 0.01f);
                var turn = Quaternion.Inverse(zero) * TurnOf(joint);
                // The limits count the twist the other way round than TwistOf, hence the minus.
                // Ten degrees of slack are allowed.
                Assert.InRange(-TwistOf(turn, joint.Axis), joint.LowTwist - 10, joint.HighTwist + 10);
                // Twisting about the axis leaves the axis where it is, so the angle it has moved
                // by is the swing alone.
                Assert.InRange(Rotations.Angle(joint.Axis, Vector3.Transform(joint.Axis, turn)), 0, joint.Swing1 + 3);
            }
            StageObject.Destroy(person);
        }
        Assert.Empty(Problems);
    }

    [Fact]
    public void The_parts_share_the_mass_and_a_figure_without_a_head_gets_none()
    {
        var (whole, headless) = (Person(), Person());
        // The builder has to treat a bone that is switched off as missing.
        Bone(headless, "Bip01 Head").SceneObject.SetActive(false);
        whole.Add<RagdollBuilder>().RagdollBuild();
        headless.Add<RagdollBuilder>().RagdollBuild();

        // The eleven parts add up to 5 * 1.25 + 4 * 1.875 + 2 * 3.125 = 20. Ten joints link them,
        // because the root part hangs on nothing.
        Assert.Equal(
            [(1.25f, 5), (1.875f, 4), (3.125f, 2)],
            whole.GetAllInChildren<Body>().CountBy(static body => body.Mass).Select(static kind => (kind.Key, kind.Value)).Order());
        Assert.Equal(10, whole.GetAllInChildren<Joint>().Count);
        Assert.Empty(headless.GetAllInChildren<Body>());
        Assert.Equal("Head has not been assigned yet.\n", headless.Get<RagdollBuilder>()!.CheckConsistency());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_figure_that_was_pushed_twice_has_one_ragdoll_and_comes_out_of_the_pool_without_any(bool endsWithHerOwn)
    {
        Floor(ofTriangles: false);
        var person = Person();
        // Clears the colliders she was delivered with, so that those found later come from the
        // ragdoll.
        person.GetAllInChildren<Collider>().ForEach(StageObject.Destroy);
        var own = person.Add<MyRagdoll>();
        var (parts, height) = (person.GetAllInChildren<Component>().Count, Bone(person, "Bip01 Head").Position.Y);
        // The state has to be recorded before the first Init, or the ragdoll's parts would count
        // as delivered.
        var asDelivered = new TemplateState(person);
        var entity = new Entity { IsVirtual = true };
        entity.SetSceneObject(person);
        own.Init(20);
        for (var push = 0; push < 2; push++)
        {
            entity.ApplyForce(5, Vector3.UnitZ, 20);
            Frames(2 * Second);
        }

        if (endsWithHerOwn)
            own.Init(20);
        // Still ten after several builds: each one must reuse or replace the ragdoll that is
        // there.
        Assert.Equal(10, person.GetAllInChildren<Joint>().Count);
        Assert.True(Bone(person, "Bip01 Head").Position.Y < height / 2);

        asDelivered.Restore();
        person.SetActive(true);
        Frames(Second);

        // The same count as before the falls means that the bodies, joints and colliders are gone
        // again.
        Assert.Equal(parts, person.GetAllInChildren<Component>().Count);
        Assert.True(person.Get<ClipPlayer>() is { IsActive: true, IsPlaying: true });
        Assert.Equal(height, Bone(person, "Bip01 Head").Position.Y, 0.05f);
    }

    [Fact]
    public void Shapes_that_were_written_down_standing_serve_a_fall_out_of_another_pose_and_she_stands_up_again()
    {
        Floor(ofTriangles: false);
        var person = Person();
        var height = Bone(person, "Bip01 Head").Position.Y;
        var ragdoll = person.Add<MyRagdoll>();
        // Build only writes the shapes down as text in capsuleDic; the bodies come with Init.
        ragdoll.Build();
        Assert.Empty(person.GetAllInChildren<Body>());
        Assert.Matches(@"^1:\(-?0\.0, -0\.1, -?0\.0\):0\.2[56]\d*:0\.07\d*$", ragdoll.capsuleDic["Bip01 L Thigh"]);

        // Stretches the thigh after the shapes were written. Measured now, the capsule would be
        // longer, so the 0.26 below shows that the stored one was used.
        Bone(person, "Bip01 L Calf").LocalPosition *= 2;
        // A second Init must succeed too and, as Single demands, add no second capsule.
        Assert.True(ragdoll.Init(20) && ragdoll.Init(20));
        Assert.Equal(0.26f, Bone(person, "Bip01 L Thigh").SceneObject.GetAll<CapsuleCollider>().Single().Height, 0.001f);

        // This flag and reset are only set here; the component acts on them in the frames that
        // follow.
        ragdoll.addForce = true;
        Frames(3 * Second);
        Assert.True(Bone(person, "Bip01 Head").Position is { Y: < 0.6f, Z: < -1 });
        ragdoll.reset = true;
        Frames(2);
        Assert.Empty(person.GetAllInChildren<Body>());
        Assert.Equal(height, Bone(person, "Bip01 Head").Position.Y, 0.05f);
        // The way back also undoes the stretched calf.
        Assert.Equal(0.26f, Bone(person, "Bip01 L Calf").LocalPosition.Length(), 0.001f);
    }

    [Fact]
    public void A_frozen_body_hangs_until_it_is_freed_and_falls_on_when_its_floor_goes()
    {
        Floor(ofTriangles: false);
        var crate = new SceneObject("crate");
        crate.Transform.Position = new Vector3(0, 3, 0);
        // The origin lies at the underside of the box, so a crate at rest on the floor has the
        // height 0.
        crate.Add<BoxCollider>().Center = new Vector3(0, 0.5f, 0);
        var body = crate.Add<Body>();
        body.IsFrozen = true;
        Frames(Second);
        // Compared without tolerance, as a frozen body must not sink at all.
        Assert.Equal(3, crate.Transform.Position.Y);

        body.IsFrozen = false;
        Frames(4 * Second);
        Assert.True(body.IsAsleep);
        Assert.Equal(0, crate.Transform.Position.Y, 0.02f);

        // The crate is asleep by now, and losing its support has to wake it.
        StageObject.Destroy(SceneObject.Find("floor"));
        Frames(Second);
        Assert.True(crate.Transform.Position.Y < -2);
    }

    /// <summary>A great push is a force on the chest, a small one an impulse on every part.</summary>
    private static void Push(SceneObject person, Vector3 direction, float strength)
    {
        if (strength > 100)
        {
            var ragdoll = person.Add<MyRagdoll>();
            // Builds the parts first, since the force needs a chest body to act on.
            ragdoll.Init(20);
            ragdoll.AddForce(direction, strength);
            return;
        }

        // A running clip would go on posing the bones against the falling bodies.
        person.Get<ClipPlayer>()!.Enabled = false;
        person.Add<RagdollBuilder>().RagdollBuild();
        person.GetAllInChildren<Body>().ForEach(body => body.AddImpulse(direction * strength));
    }

    private static Vector3 AnchorOf(Joint joint) => joint.Connected!.Transform.ToLocalPoint(joint.Transform.Position);

    private static Quaternion TurnOf(Joint joint) => Quaternion.Inverse(joint.Connected!.Transform.Rotation) * joint.Transform.Rotation;

    /// <summary>
    /// The vector part along the axis over W is the tangent of half the angle; for 90 degrees that
    /// is 1, and 2 * 45 gives 90. The axis must have length 1. Dividing by W makes a quaternion and
    /// its negative, which mean the same turn, give the same result.
    /// </summary>
    private static float TwistOf(Quaternion turn, Vector3 axis) =>
        float.RadiansToDegrees(2 * MathF.Atan(Vector3.Dot(new Vector3(turn.X, turn.Y, turn.Z), axis) / turn.W));
}
