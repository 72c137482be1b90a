/*
 * Registers bodies and joints and drives the solver's world for them. Adding only lists them;
 * their solver objects are made in Step, which takes over changes from the bodies, links the
 * joints, refreshes the ground near awake bodies, advances the world and writes the poses back.
 * Joints are read after bodies because each needs the rigid bodies of both its ends. The nested
 * filter decides which pairs may touch.
 */
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;

namespace Stage;

/// <summary>Moves the bodies, a fixed step at a time. While there is none that can move, there is no solver either.</summary>
internal static class Simulation
{
    private static readonly List<Body> bodies = [];
    private static readonly List<Joint> joints = [];
    private static World? world;
    private static Ground? ground;
    private static bool isUnsorted;
    private static int seenShapes;

    public static void Add(Body body)
    {
        bodies.Add(body);
        isUnsorted = true;
    }

    public static void Remove(Body body)
    {
        bodies.Remove(body);
        TakeOut(body);
        body.Impulse = default;
        // With the last body the world goes, and the ground too, as its rigid bodies live in that
        // world; a later Step makes both anew.
        if (bodies.Count > 0)
            return;
        world?.Dispose();
        (world, ground) = (null, null);
    }

    public static void Add(Joint joint) => joints.Add(joint);

    public static void Remove(Joint joint)
    {
        joints.Remove(joint);
        TakeOut(joint);
    }

    public static void Step(float delta)
    {
        // An empty list counts as all frozen. Once a world exists it keeps stepping, even if all
        // bodies freeze later.
        if (world is null && bodies.TrueForAll(static body => body.IsFrozen))
            return;

        // The same push gives the same fall in every run.
        world ??= new World { SolveMode = SolveMode.Deterministic, SubstepCount = 4, SolverIterations = (8, 4), BroadPhaseFilter = new WhoTouches() };
        ground ??= new Ground(world);
        ReadBodies(world, delta);
        ReadJoints(world);
        ground.Tidy();
        // Reading the bodies has already applied their impulses, so the reach is measured with the
        // new velocity.
        foreach (var body in bodies)
            if (!body.IsFrozen && !body.IsAsleep)
                ground.Spread(body.Simulated!.Reach(delta));

        world.Step(delta, multiThread: false);
        // One awake body is enough to write them all, since a moved parent carries sleeping
        // children along.
        if (bodies.Exists(static body => !body.IsAsleep))
            bodies.ForEach(static body => body.Simulated!.Write());
    }

    private static void ReadBodies(World world, float delta)
    {
        // Parents first: writing one moves all that hangs below it.
        if (isUnsorted)
        {
            Body[] sorted = [.. bodies.OrderBy(static body => Depth(body.Transform))];
            bodies.Clear();
            bodies.AddRange(sorted);
        }

        // Colliders are compared only after a body was added or when Physics.ShapeChanges differs
        // from the value last seen. A body that differs is taken out and rebuilt in the same pass.
        var mayDiffer = isUnsorted || seenShapes != Physics.ShapeChanges;
        (isUnsorted, seenShapes) = (false, Physics.ShapeChanges);
        foreach (var body in bodies)
        {
            if (mayDiffer && body.Simulated?.HasSameShape() == false)
                TakeOut(body);
            (body.Simulated ??= new SimulatedBody(body, world)).Read(delta);
        }
    }

    private static void ReadJoints(World world)
    {
        // A joint whose body was rebuilt has lost its Simulated and is linked again here; one
        // without two different simulated ends waits for a later step.
        foreach (var joint in joints)
            if (joint is { Simulated: null, Connected.Simulated: { } other } && joint.Get<Body>()?.Simulated is { } own && own != other)
                joint.Simulated = new SimulatedJoint(joint, world, own.Rigid, other.Rigid);
    }

    private static void TakeOut(Body body)
    {
        if (body.Simulated is not { Rigid: var rigid })
            return;
        // Joints on either end go first, since their constraints refer to this rigid body.
        foreach (var joint in joints)
            if (joint.Simulated?.Holds(rigid) == true)
                TakeOut(joint);
        world!.Remove(rigid);
        body.Simulated = null;
    }

    private static void TakeOut(Joint joint)
    {
        joint.Simulated?.Leave();
        joint.Simulated = null;
    }

    /// <summary>
    /// A root has depth 0, its child 1, its grandchild 2.
    /// </summary>
    private static int Depth(Transform transform) => transform.Parent is { } parent ? Depth(parent) + 1 : 0;

    /// <summary>Limbs touch neither what they hang on nor the collider around their whole figure.</summary>
    private sealed class WhoTouches : IBroadPhaseFilter
    {
        /// <summary>
        /// Two bodies are asked both ways, as the joint may sit on either; two ground colliders
        /// never touch.
        /// </summary>
        public bool Filter(IDynamicTreeProxy proxyA, IDynamicTreeProxy proxyB) => (OwnerOf(proxyA), OwnerOf(proxyB)) switch
        {
            (Body a, Body b) => Touches(a, b) && Touches(b, a),
            (Body body, Collider collider) => Touches(body, collider),
            (Collider collider, Body body) => Touches(body, collider),
            _ => false,
        };

        private static object? OwnerOf(IDynamicTreeProxy proxy) => (proxy as RigidBodyShape)?.RigidBody?.Tag;

        private static bool Touches(Body body, Body other) =>
            body.DetectsCollisions && body.Get<Joint>()?.Connected != other && !(body.Simulated!.IsSlipping && other.Simulated!.Rigid.Constraints.Count > 0);

        private static bool Touches(Body body, Collider collider) =>
            body.DetectsCollisions
                && !(body.Simulated!.Rigid.Constraints.Count > 0 && collider.Get<SkinnedMeshRenderer>() is not null && IsBelow(body.Transform, collider.Transform));

        private static bool IsBelow(Transform? transform, Transform ancestor) => transform is not null && (transform == ancestor || IsBelow(transform.Parent, ancestor));
    }
}
