/*
 * Writes the settings of colliders and joints as texts with colons between the fields, and reads
 * them back into parts that exist already. For each type, ToString and Fill must agree on the
 * order of the fields. The culture is fixed, so a text reads the same whatever the user's
 * language.
 */
using System.Globalization;
using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>The settings of a ragdoll's parts as texts such as "1:(0.0, 0.2, 0.0):0.45:0.11". Vectors keep one decimal.</summary>
public static class RagdollUtil
{
    private static readonly CultureInfo plain = CultureInfo.InvariantCulture;

    /// <summary>
    /// Only the centre is rounded: 0.26 is kept as 0.3, while height and radius keep their digits.
    /// </summary>
    public static string ToString(CapsuleCollider capsule) => string.Create(plain, $"{capsule.Direction}:{Text(capsule.Center)}:{capsule.Height}:{capsule.Radius}");

    public static string ToString(Joint joint) => $"{Text(joint.Axis)}:{Text(joint.SwingAxis)}";

    public static string ToString(BoxCollider box) => $"{Text(box.Center)}:{Text(box.Size)}";

    public static string ToString(SphereCollider sphere) => string.Create(plain, $"{Text(sphere.Center)}:{sphere.Radius}");

    public static void Fill(CapsuleCollider capsule, string record)
    {
        var fields = record.Split(':');
        (capsule.Direction, capsule.Center) = (int.Parse(fields[0], plain), Str2Vec3(fields[1]));
        (capsule.Height, capsule.Radius) = (Number(fields[2]), Number(fields[3]));
    }

    /// <summary>
    /// BuildJoints sets signed unit axes, which one decimal holds without loss.
    /// </summary>
    public static void Fill(Joint joint, string record) => (joint.Axis, joint.SwingAxis) = TwoVectors(record);

    public static void Fill(BoxCollider box, string record) => (box.Center, box.Size) = TwoVectors(record);

    public static void Fill(SphereCollider sphere, string record)
    {
        var fields = record.Split(':');
        (sphere.Center, sphere.Radius) = (Str2Vec3(fields[0]), Number(fields[1]));
    }

    /// <summary>Reads "(x, y, z)"; with fewer numbers it is zero.</summary>
    public static Vector3 Str2Vec3(string text) =>
        text.Length > 1 && text[1..^1].Split(',') is [var x, var y, var z, ..] ? new Vector3(Number(x), Number(y), Number(z)) : Vector3.Zero;

    private static string Text(Vector3 vector) => string.Create(plain, $"({vector.X:F1}, {vector.Y:F1}, {vector.Z:F1})");

    /// <summary>
    /// Accepts the blank that follows each comma in a vector; text that is no number throws.
    /// </summary>
    private static float Number(string text) => float.Parse(text, plain);

    private static (Vector3, Vector3) TwoVectors(string record)
    {
        var fields = record.Split(':');
        return (Str2Vec3(fields[0]), Str2Vec3(fields[1]));
    }
}
