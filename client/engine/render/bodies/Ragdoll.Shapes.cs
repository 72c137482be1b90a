using System.Numerics;
using Stage;

namespace BrixEngine;

// The shapes of the parts, measured on the skeleton as it stands.
public abstract partial class Ragdoll
{
    /// <summary>The axis along which a point lies farthest out, and how far, with its sign.</summary>
    internal static (int Axis, float Distance) CalculateDirection(Vector3 point) => (LargestComponent(point), point[LargestComponent(point)]);

    private static Vector3 CalculateDirectionAxis(Vector3 point)
    {
        var (axis, distance) = CalculateDirection(point);
        return Along(axis, distance > 0 ? 1 : -1);
    }

    private static int SmallestComponent(Vector3 vector) => IndexOfMost(-Vector3.Abs(vector));

    private static int LargestComponent(Vector3 vector) => IndexOfMost(Vector3.Abs(vector));

    private static int IndexOfMost(Vector3 values)
    {
        var axis = values.Y > values.X ? 1 : 0;
        return values.Z > values[axis] ? 2 : axis;
    }

    private static (Vector3 Normal, Vector3 Tangent) DecomposeVector(Vector3 dir, Vector3 normal)
    {
        var along = normal.Unit() * Vector3.Dot(dir, normal.Unit());
        return (along, dir - along);
    }

    private static Vector3 Along(int axis, float length) => Vector3.Zero.WithElement(axis, length);

    /// <summary>The box around the origin of a bone and some others, in that bone's space.</summary>
    private static Bounds BoxAround(Transform relativeTo, IEnumerable<Transform?> others) =>
        others.Aggregate(default(Bounds), (box, other) => box.Including(relativeTo.ToLocalPoint(other!.Position)));

    private void BuildCapsules()
    {
        foreach (var bone in bones.Where(static bone => bone.colliderType == typeof(CapsuleCollider)))
        {
            var anchor = bone.anchor!;
            var end = bone.children is [var child] ? child.anchor!.Position : 2 * anchor.Position - bone.parent!.anchor!.Position;
            var (axis, length) = CalculateDirection(anchor.ToLocalPoint(end));
            // The last part of a limb reaches as far as the foot or the hand.
            if (bone.children.Count != 1 && anchor.SceneObject.GetAllInChildren<Transform>() is { Count: > 1 } below)
                length = length > 0 ? BoxAround(anchor, below).Max[axis] : BoxAround(anchor, below).Min[axis];

            var capsule = Add<CapsuleCollider>(anchor);
            (capsule.Direction, capsule.Center) = (axis, Along(axis, length / 2));
            (capsule.Height, capsule.Radius) = (MathF.Abs(length), MathF.Abs(length * bone.radiusScale));
        }
    }

    private void AddBreastColliders()
    {
        if (!middleSpine)
        {
            AddBox(root!, GetBreastBounds(root!));
            return;
        }

        AddBox(root!, Clip(GetBreastBounds(root!), root!, middleSpine!, below: false));
        AddBox(middleSpine!, Clip(GetBreastBounds(middleSpine!), middleSpine!, middleSpine!, below: true));
    }

    private void AddBox(Transform bone, Bounds box)
    {
        var collider = Add<BoxCollider>(bone);
        (collider.Center, collider.Size) = (box.Center, box.Size);
    }

    /// <summary>The trunk, from the hips to the shoulders, half as deep as it is long.</summary>
    private Bounds GetBreastBounds(Transform relativeTo)
    {
        var box = BoxAround(relativeTo, [leftHips, rightHips, leftArm, rightArm]);
        return Bounds.Around(box.Center, box.Size.WithElement(SmallestComponent(box.Size), box.Size[LargestComponent(box.Size)] / 2));
    }

    /// <summary>Cuts off what lies below a bone, or above it.</summary>
    private Bounds Clip(Bounds box, Transform relativeTo, Transform clipTransform, bool below)
    {
        var axis = LargestComponent(box.Size);
        var cut = relativeTo.ToLocalPoint(clipTransform.Position)[axis];
        var rises = Vector3.Dot(worldUp, relativeTo.ToWorldPoint(box.Max)) > Vector3.Dot(worldUp, relativeTo.ToWorldPoint(box.Min));
        return rises == below ? new Bounds(box.Min.WithElement(axis, cut), box.Max) : new Bounds(box.Min, box.Max.WithElement(axis, cut));
    }

    private void AddHeadCollider()
    {
        Destroy(head!.Get<Collider>());
        var (axis, toPelvis) = CalculateDirection(head.ToLocalPoint(root!.Position));
        var sphere = Add<SphereCollider>(head);
        sphere.Radius = Vector3.Distance(leftArm!.Position, rightArm!.Position) / 4;
        sphere.Center = Along(axis, toPelvis > 0 ? -sphere.Radius : sphere.Radius);
    }
}
