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

    /// <summary>The rotation that points z along the direction and y as far up as that allows.</summary>
    public static Quaternion Look(Vector3 forward, Vector3 up)
    {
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

    public static Quaternion Normalise(Quaternion rotation)
    {
        var length = rotation.Length();
        return length > 1e-6f ? rotation * (1 / length) : Quaternion.Identity;
    }

    private static float Wrap(float degrees)
    {
        degrees %= 360;
        return degrees < -0.0001f ? degrees + 360 : MathF.Max(0, degrees);
    }
}
