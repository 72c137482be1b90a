using System.Numerics;
using Jitter2;
using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;

namespace Stage;

/// <summary>A joint in the solver's world: a ball in a socket, and limits to its turns.</summary>
internal sealed class SimulatedJoint
{
    /// <summary>Degrees that a swing has in any case: the solver cannot hold a limit of no width.</summary>
    private const float LeastSwing = 1;

    /// <summary>Degrees beyond a limit that the solver's softness explains.</summary>
    private const float Slack = 3;

    private readonly World world;
    private readonly Joint joint;
    private readonly RigidBody own, other;
    private readonly List<Constraint> constraints = [];
    private readonly Vector3 anchorInOther, axisInOwn, axisInOther;

    public SimulatedJoint(Joint joint, World world, RigidBody own, RigidBody other)
    {
        (this.joint, this.world, this.own, this.other) = (joint, world, own, other);
        var transform = joint.Transform;
        var anchor = transform.ToWorldPoint(joint.Anchor);
        var (axis, swingAxis) = (transform.ToWorldDirection(joint.Axis).Unit(), transform.ToWorldDirection(joint.SwingAxis).Unit());
        var twist = AngularLimit.FromDegree(joint.LowTwist, joint.HighTwist);
        anchorInOther = joint.Connected!.Transform.ToLocalPoint(anchor);
        (axisInOwn, axisInOther) = (Vector3.Transform(axis, Quaternion.Inverse(own.Orientation)), Vector3.Transform(axis, Quaternion.Inverse(other.Orientation)));

        Make<BallSocket>().Initialize(anchor);
        if (joint is { Swing1: <= 0, Swing2: <= 0 })
        {
            Make<HingeAngle>().Initialize(axis, twist);
            return;
        }

        Make<TwistAngle>().Initialize(axis, axis, twist);
        Make<ConeLimit>().Initialize(axis, AngularLimit.FromDegree(0, MathF.Max(joint.Swing1, joint.Swing2)));
        // The cone is round. The narrower swing flattens it, by keeping the twist axis nearly square to the wider swing's.
        var wider = joint.Swing1 >= joint.Swing2 ? swingAxis : Vector3.Cross(axis, swingAxis);
        var narrower = MathF.Max(LeastSwing, MathF.Min(joint.Swing1, joint.Swing2));
        if (joint.Swing1 != joint.Swing2 && Vector3.Cross(axis, wider) != Vector3.Zero)
            Make<ConeLimit>().Initialize(axis, wider, AngularLimit.FromDegree(90 - narrower, 90 + narrower));
    }

    /// <summary>The way from where this object has the anchor to where the other one has it.</summary>
    public Vector3 Gap => joint.Connected!.Transform.ToWorldPoint(anchorInOther) - joint.Transform.ToWorldPoint(joint.Anchor);

    /// <summary>Whether something holds it beyond its limits.</summary>
    public bool IsStrained => Twist < joint.LowTwist - Slack || Twist > joint.HighTwist + Slack || Swing > MathF.Max(joint.Swing1, joint.Swing2) + Slack;

    private float Twist => float.RadiansToDegrees((float)(constraints[1] is HingeAngle hinge ? hinge.Angle : ((TwistAngle)constraints[1]).Angle));

    private float Swing => Rotations.Angle(Vector3.Transform(axisInOwn, own.Orientation), Vector3.Transform(axisInOther, other.Orientation));

    public bool Holds(RigidBody rigid) => rigid == own || rigid == other;

    public void Leave() => constraints.ForEach(world.Remove);

    private T Make<T>() where T : Constraint, new()
    {
        var constraint = world.CreateConstraint<T>(own, other);
        constraints.Add(constraint);
        return constraint;
    }
}
