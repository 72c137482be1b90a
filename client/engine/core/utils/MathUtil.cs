using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Comparison of computed numbers, and boxes.</summary>
public abstract class MathUtil
{
    /// <summary>Where a box of a given size has its origin.</summary>
    public enum BoundOriginType
    {
        BOT_CENTER = 0,
        BOT_BOTTOM_CENTER = 1,
        BOT_LEFT_BOTTOM = 2,
    }

    /// <summary>Whether two numbers are equal but for rounding, whatever their magnitude.</summary>
    public static bool FloatEqual(float a, float b) =>
        MathF.Abs(a - b) < MathF.Max(0.000001f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);

    /// <summary>Whether the box is flat in any direction.</summary>
    public static bool IsBoundsInvalide(Bounds bounds) =>
        FloatEqual(bounds.Size.X, 0) || FloatEqual(bounds.Size.Y, 0) || FloatEqual(bounds.Size.Z, 0);

    public static Bounds DimensionToBound(Vector3 dim, BoundOriginType origin) => Bounds.Around(
        origin switch
        {
            BoundOriginType.BOT_BOTTOM_CENTER => new Vector3(0, dim.Y / 2, 0),
            BoundOriginType.BOT_LEFT_BOTTOM => dim / 2,
            _ => Vector3.Zero,
        },
        dim);
}
