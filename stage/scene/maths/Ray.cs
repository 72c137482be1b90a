using System.Numerics;

namespace Stage;

/// <summary>A line from a point on; the direction has length 1.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;

    /// <summary>Where the line, in either direction, meets the x–y plane of another space; nowhere if it runs along it.</summary>
    public bool TryMeetPlane(in Matrix4x4 toSpace, out Vector2 point)
    {
        point = default;
        var origin = Vector3.Transform(Origin, toSpace);
        var direction = Vector3.TransformNormal(Direction, toSpace);
        if (MathF.Abs(direction.Z) < 1e-9f)
            return false;

        point = (origin - direction * (origin.Z / direction.Z)).AsVector2();
        return true;
    }
}
