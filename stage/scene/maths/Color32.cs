/*
 * Packs a colour into four bytes in the order R, G, B, A, losing what lies outside 0 to 1.
 */
using System.Runtime.InteropServices;

namespace Stage;

/// <summary>A colour in four bytes: vertices and pixels.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct Color32(byte R, byte G, byte B, byte A)
{
    public static readonly Color32 White = new(255, 255, 255, 255);

    public static explicit operator Color32(Color c) => new(Byte(c.R), Byte(c.G), Byte(c.B), Byte(c.A));

    /// <summary>
    /// Adding a half rounds to the nearest: 0.5 becomes 128.
    /// </summary>
    private static byte Byte(float share) => (byte)(Math.Clamp(share, 0, 1) * 255 + 0.5f);
}
