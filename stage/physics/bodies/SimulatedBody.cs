using System.Numerics;
using Jitter2;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Stage;

/// <summary>A body in the solver's world. There it stands at the middle of its shape, which need not be its object's place.</summary>
internal sealed class SimulatedBody
{
    private const float Friction = 0.6f, LinearDamping = 0.005f, AngularDamping = 0.05f;

    /// <summary>Nothing counts as thinner, or it would spin without bounds.</summary>
    private const float LeastSize = 0.1f;

    /// <summary>From this speed on a body could pass through the ground within a step: its whole way is looked at, which is dear.</summary>
    private const float FastSpeed = 4;

    /// <summary>A limb that is wedged against its joint's limit would twitch for ever: so long after its last push or flight it is calmed.</summary>
    private const float LongestStir = 4.5f;

    /// <summary>A joint that is beyond its limit for longer than this is not recovering from a blow: its limb is caught on another.</summary>
    private const float LongestStrain = 0.5f;

    private const float CalmingDamping = 0.2f;

    /// <summary>Below the first speed a body counts as resting; below the second, one that is being calmed.</summary>
    private const float RestSpeed = 0.316f, TwitchSpeed = 1000;

    private static readonly List<Collider> found = [];

    private readonly Body body;
    private readonly (Collider Collider, Bounds Box)[] shape;
    private readonly Vector3 middle, size;
    private float mass;
    private float stirSeconds, strainSeconds;

    // Where the simulation left the object: any other place is somebody's wish.
    private Vector3 position;
    private Quaternion rotation;

    public SimulatedBody(Body body, World world)
    {
        this.body = body;
        shape = [.. FindColliders(body).Select(static collider => (collider, collider.OwnBounds))];
        var transform = body.Transform;
        var toOwn = Matrix4x4.CreateTranslation(-transform.Position) * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(transform.Rotation));
        var boxes = shape.Select(part => part.Box.Transformed(part.Collider.Transform.LocalToWorld * toOwn)).DefaultIfEmpty();
        var box = boxes.Aggregate(static (all, next) => all.Including(next.Min).Including(next.Max));
        (middle, size) = (box.Center, Vector3.Max(box.Size, new Vector3(LeastSize)));

        Rigid = world.CreateRigidBody();
        (Rigid.Tag, Rigid.Friction) = (body, Friction);
        Place();
        foreach (var (collider, _) in shape)
            Rigid.AddShape(new ColliderShape(collider, toOwn * Matrix4x4.CreateTranslation(-middle)), MassInertiaUpdateMode.Preserve);
    }

    public RigidBody Rigid { get; }

    public bool IsAsleep => !Rigid.IsActive;

    /// <summary>Whether it was caught on another limb, and passes through limbs since.</summary>
    public bool IsSlipping { get; private set; }

    public Vector3 Velocity => Rigid.Velocity;

    /// <summary>A box around all that the body can touch in the next steps.</summary>
    public Bounds Reach(float delta) => Bounds.Around(Rigid.Position, new Vector3(size.Length() + 1 + 4 * delta * Velocity.Length()));

    /// <summary>Whether the colliders are still those that it was made of.</summary>
    public bool HasSameShape()
    {
        var colliders = FindColliders(body);
        if (colliders.Count != shape.Length)
            return false;
        for (var i = 0; i < shape.Length; i++)
            if (shape[i] != (colliders[i], colliders[i].OwnBounds))
                return false;
        return true;
    }

    /// <summary>Takes over what was done to the body and its object since the last step.</summary>
    public void Read(float delta)
    {
        var transform = body.Transform;
        if (Vector3.DistanceSquared(transform.Position, position) > 1e-6f || MathF.Abs(Quaternion.Dot(transform.Rotation, rotation)) < 0.99999f)
            Place();
        if (mass != body.Mass)
            SetMass();
        if (body.IsFrozen != (Rigid.MotionType == MotionType.Static))
            Rigid.MotionType = body.IsFrozen ? MotionType.Static : MotionType.Dynamic;
        Rigid.AffectedByGravity = body.UsesGravity;
        if (!body.IsFrozen && body.Impulse != Vector3.Zero)
            Rigid.ApplyImpulse(body.Impulse);
        Rigid.EnableCcd = Velocity.LengthSquared() > FastSpeed * FastSpeed;
        if (!body.IsFrozen && body.WantsSleep is { } sleeps)
            Rigid.SetActivationState(!sleeps);
        Calm(delta);
        if (!IsSlipping && !IsAsleep)
            SlipWhenCaught(delta);
        (body.Impulse, body.WantsSleep) = (default, null);
    }

    /// <summary>Puts the object where the body is. Its parent's body must have been written.</summary>
    public void Write()
    {
        var transform = body.Transform;
        if (!body.IsFrozen)
        {
            transform.Rotation = Rigid.Orientation;
            transform.Position = (Vector3)Rigid.Position - Vector3.Transform(middle, Rigid.Orientation);
            if (body.Get<Joint>() is { IsProjected: true, Simulated: { } joint })
                transform.Position += joint.Gap;
            (position, rotation) = (transform.Position, transform.Rotation);
        }
    }

    private static List<Collider> FindColliders(Body body)
    {
        found.Clear();
        body.SceneObject.GetAllInChildren(found);
        for (var i = found.Count - 1; i >= 0; i--)
            if (!found[i].IsActive || found[i].IsTrigger || found[i].GetInParents<Body>() != body)
                found.RemoveAt(i);
        return found;
    }

    private void Calm(float delta)
    {
        stirSeconds = IsAsleep || body.Impulse != Vector3.Zero || Velocity.Length() > FastSpeed ? 0 : stirSeconds + delta;
        var twitches = stirSeconds > LongestStir && Rigid.Constraints.Count > 0;
        Rigid.Damping = twitches ? (CalmingDamping, CalmingDamping) : (LinearDamping, AngularDamping);
        Rigid.DeactivationThreshold = twitches ? (TwitchSpeed, TwitchSpeed) : (RestSpeed, RestSpeed);
    }

    private void SlipWhenCaught(float delta)
    {
        strainSeconds = body.Get<Joint>()?.Simulated is { IsStrained: true } ? strainSeconds + delta : 0;
        IsSlipping = strainSeconds > LongestStrain;
        if (!IsSlipping)
            return;

        foreach (var touch in Rigid.Contacts.Where(static touch => touch.Body1.Constraints.Count > 0 && touch.Body2.Constraints.Count > 0).ToList())
            Rigid.World.Remove(touch);
    }

    private void Place()
    {
        (position, rotation) = (body.Transform.Position, body.Transform.Rotation);
        Rigid.Orientation = rotation;
        Rigid.Position = position + Vector3.Transform(middle, rotation);
    }

    /// <summary>It turns as the box around its shape would.</summary>
    private void SetMass()
    {
        mass = body.Mass;
        var weight = MathF.Max(mass, 1e-3f);
        var squares = size * size * weight / 12;
        Rigid.SetMassInertia(JSymmetricMatrix.CreateScale(squares.Y + squares.Z, squares.X + squares.Z, squares.X + squares.Y), weight);
    }
}
