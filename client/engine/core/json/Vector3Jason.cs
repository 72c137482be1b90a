using System.Globalization;
using System.Numerics;

namespace BrixEngine.Implement;

/// <summary>Vectors as texts such as "0|1.5|0".</summary>
public static class Vector3Jason
{
    public static string SerilizeVector3(Vector3 value) =>
        string.Create(CultureInfo.InvariantCulture, $"{value.X}|{value.Y}|{value.Z}");

    /// <summary>Anything but three numbers is the zero vector.</summary>
    public static Vector3 DserializeVector3(string text) =>
        text.Split('|') is [var x, var y, var z] ? new Vector3(Number(x), Number(y), Number(z)) : Vector3.Zero;

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
