using System.Globalization;
using System.Numerics;
using BrixEngine;
using BrixGame;
using Stage;

namespace Utils;

/// <summary>Vectors from arrays and texts. What does not have the right number of values gives the zero vector.</summary>
[ForScripts]
public static class VectorUtil
{
    /// <summary>The point on the scene's ground; at height 0 where there is none.</summary>
    public static Vector3 PointtoSceneV3(float x, float z)
    {
        var point = new Vector3(x, 0, z);
        BrixRoot.Scene.CheckPositonByRayCast(ref point);
        return point;
    }

    public static Vector3 ArrayToV3(float[]? p) => p is { Length: > 2 } ? new Vector3(p[0], p[1], p[2]) : Vector3.Zero;

    public static Vector3 StringToVector3(string? str) => ArrayToV3(Numbers(str, 3));

    public static Vector2 StringToVector2(string? str) => Numbers(str, 2) is [var x, var y] ? new Vector2(x, y) : Vector2.Zero;

    /// <summary>The direction after a turn by Euler angles in degrees. The zero vector stays zero.</summary>
    public static Vector3 GetRotateDir(float x, float y, float z, Vector3 src) =>
        Vector3.Transform(src, Rotations.FromEuler(new Vector3(x, y, z))).Unit();

    private static float[] Numbers(string? str, int count)
    {
        var parts = str?.Split(',') ?? [];
        return parts.Length == count ? Array.ConvertAll(parts, static part => float.Parse(part, CultureInfo.InvariantCulture)) : [];
    }
}
