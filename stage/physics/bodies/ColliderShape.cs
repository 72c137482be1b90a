using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Stage;

/// <summary>Any collider as the solver wants it: by its farthest point in a direction. A mesh counts as its convex hull.</summary>
internal sealed class ColliderShape : RigidBodyShape
{
    private readonly Collider collider;
    private readonly Matrix4x4 toBody, directionToCollider;
    private readonly Vector3 center;

    public ColliderShape(Collider collider, in Matrix4x4 worldToBody)
    {
        this.collider = collider;
        toBody = collider.Transform.LocalToWorld * worldToBody;
        directionToCollider = Matrix4x4.Transpose(toBody);
        center = collider.OwnBounds.Transformed(toBody).Center;
        UpdateWorldBoundingBox();
    }

    public override void SupportMap(in JVector direction, out JVector result)
    {
        var towards = Vector3.TransformNormal(direction, directionToCollider);
        result = Vector3.Transform(collider.FarthestLocal(towards.LengthSquared() > 1e-30f ? towards : Vector3.UnitY), toBody);
    }

    public override void GetCenter(out JVector point) => point = center;
}
