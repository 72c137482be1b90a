using System.Numerics;

namespace Stage;

/// <summary>Quaternions from and to Euler degrees (about z, then x, then y) and directions.</summary>
public static class Rotations
{
    private const float Degrees = MathF.PI / 180;

    public static Quaternion FromEuler(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * Degrees, degrees.X * Degrees, degrees.Z * Degrees);

    public static Quaternion FromEuler(float x, float y, float z) => FromEuler(new Vector3(x, y, z));

    /// <summary>Each angle from 0 up to 360.</summary>
    public static Vector3 ToEuler(Quaternion rotation)
    {
        var right = Vector3.Transform(Vector3.UnitX, rotation);
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        var forward = Vector3.Transform(Vector3.UnitZ, rotation);
        // Looking straight up or down, turns about y and z are the same thing: all of it goes to y.
        var isSteep = MathF.Abs(forward.Y) > 0.99999f;
        var x = MathF.Asin(Math.Clamp(-forward.Y, -1, 1));
        var y = isSteep ? MathF.Atan2(-right.Z, right.X) : MathF.Atan2(forward.X, forward.Z);
        var z = isSteep ? 0 : MathF.Atan2(right.Y, up.Y);
        return new Vector3(Wrap(x / Degrees), Wrap(y / Degrees), Wrap(z / Degrees));
    }

    /// <summary>A turn about the axis: clockwise for whoever looks against it.</summary>
    public static Quaternion About(Vector3 axis, float degrees) =>
        axis.Unit() is var unit && unit != Vector3.Zero ? Quaternion.CreateFromAxisAngle(unit, degrees * Degrees) : Quaternion.Identity;

    /// <summary>The shortest turn that takes one direction into the other.</summary>
    public static Quaternion FromTo(Vector3 from, Vector3 to) => About(AxisBetween(from, to), Angle(from, to));

    /// <summary>The rotation that points z along the direction and keeps y upright.</summary>
    public static Quaternion Look(Vector3 forward) => Look(forward, Vector3.UnitY);

    /// <summary>The rotation that points z along the direction and y as far up as that allows; none for no direction.</summary>
    public static Quaternion Look(Vector3 forward, Vector3 up)
    {
        if (forward.LengthSquared() < 1e-20f)
            return Quaternion.Identity;

        forward = Vector3.Normalize(forward);
        var right = Vector3.Cross(up, forward);
        if (right.LengthSquared() < 1e-10f)
            right = Vector3.Cross(MathF.Abs(forward.Y) > 0.9f ? Vector3.UnitZ : Vector3.UnitY, forward);
        right = Vector3.Normalize(right);
        var top = Vector3.Cross(forward, right);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0,
            top.X, top.Y, top.Z, 0,
            forward.X, forward.Y, forward.Z, 0,
            0, 0, 0, 1));
    }

    /// <summary>The angle between two rotations in degrees.</summary>
    public static float Angle(Quaternion a, Quaternion b) =>
        2 * MathF.Acos(Math.Min(1, MathF.Abs(Quaternion.Dot(a, b)))) / Degrees;

    /// <summary>The angle between two directions in degrees, from 0 to 180; 0 when one of them is none.</summary>
    public static float Angle(Vector3 a, Vector3 b) => MathF.Atan2(Vector3.Cross(a, b).Length(), Vector3.Dot(a, b) + 0f) / Degrees;

    /// <summary>Between two vectors along the arc: the direction turns evenly, the length changes evenly. The share is held within 0 and 1.</summary>
    public static Vector3 Slerp(Vector3 from, Vector3 to, float share)
    {
        share = Math.Clamp(share, 0, 1);
        if (from.Unit() == Vector3.Zero || to.Unit() == Vector3.Zero)
            return Vector3.Lerp(from, to, share);

        var turn = About(AxisBetween(from, to), Angle(from, to) * share);
        return Vector3.Transform(from.Unit(), turn) * float.Lerp(from.Length(), to.Length(), share);
    }

    public static Quaternion Normalise(Quaternion rotation)
    {
        var length = rotation.Length();
        return length > 1e-6f ? rotation * (1 / length) : Quaternion.Identity;
    }

    /// <summary>Opposite directions have no axis of their own: they turn about the most upright one.</summary>
    private static Vector3 AxisBetween(Vector3 from, Vector3 to)
    {
        var axis = Vector3.Cross(from.Unit(), to.Unit()).Unit();
        return axis != Vector3.Zero ? axis : Vector3.Transform(Vector3.UnitY, Look(from));
    }

    private static float Wrap(float degrees)
    {
        degrees %= 360;
        return degrees < -0.0001f ? degrees + 360 : MathF.Max(0, degrees);
    }
}
