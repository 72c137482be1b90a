/*
 * Mirrors active, solid colliders that belong to no body as static rigid bodies, made on demand.
 * Spread adds those inside a given reach; Tidy drops entries whose collider moved, changed its
 * bounds or stopped qualifying, so that a later Spread can build them anew. Both share one
 * dictionary, which keeps the place and bounds each rigid body was built from.
 */
using System.Numerics;
using Jitter2;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Stage;

/// <summary>The colliders without a body, as far as the solver needs them: one joins its world when a body comes near.</summary>
internal sealed class Ground(World world)
{
    private readonly Dictionary<Collider, (RigidBody Rigid, Matrix4x4 Place, Bounds Box)> known = [];
    private readonly List<Collider> near = [];

    /// <summary>Drops what has gone or changed; what lay on it wakes.</summary>
    public void Tidy()
    {
        foreach (var (collider, (rigid, place, box)) in known)
        {
            if (IsGround(collider) && collider.Transform.LocalToWorld == place && collider.OwnBounds == box)
                continue;
            // Removing the current entry is allowed while a dictionary is being enumerated; adding
            // one would throw.
            known.Remove(collider);
            world.Remove(rigid);
        }
    }

    public void Spread(Bounds reach)
    {
        Physics.FindInside(reach, near);
        foreach (var collider in near)
            if (!known.ContainsKey(collider) && IsGround(collider))
                Add(collider);
    }

    private static bool IsGround(Collider collider) => collider is { IsActive: true, IsTrigger: false } && collider.GetInParents<Body>() is null;

    private static IEnumerable<RigidBodyShape> ShapesOf(Collider collider)
    {
        // Both branches give shapes in world coordinates, as the rigid body stays unturned at the
        // origin. A collider that moves therefore needs a new one.
        if (collider is not MeshCollider { Shown: { } mesh })
            return [new ColliderShape(collider, Matrix4x4.Identity)];

        var toWorld = collider.Transform.LocalToWorld;
        JVector[] corners = [.. mesh.Vertices.Select(corner => (JVector)Vector3.Transform(corner, toWorld))];
        return TriangleShape.CreateAllShapes(new TriangleMesh(corners, mesh.Indices.AsSpan(), ignoreDegenerated: true));
    }

    private void Add(Collider collider)
    {
        var rigid = world.CreateRigidBody();
        (rigid.Tag, rigid.MotionType) = (collider, MotionType.Static);
        rigid.AddShapes(ShapesOf(collider), MassInertiaUpdateMode.Preserve);
        known.Add(collider, (rigid, collider.Transform.LocalToWorld, collider.OwnBounds));
    }
}
