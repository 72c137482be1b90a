using System.Globalization;
using System.Numerics;

namespace BrixEngine.Implement;

/// <summary>Rotations as texts such as "1|0|0|0": w comes first.</summary>
public static class QuaternionJason
{
    public static string SerilizeQuaternion(Quaternion value) =>
        string.Create(CultureInfo.InvariantCulture, $"{value.W}|{value.X}|{value.Y}|{value.Z}");

    /// <summary>Anything but four numbers is no rotation.</summary>
    public static Quaternion DserializeQuaternion(string text) =>
        text.Split('|') is [var w, var x, var y, var z]
            ? new Quaternion(Number(x), Number(y), Number(z), Number(w))
            : Quaternion.Identity;

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
