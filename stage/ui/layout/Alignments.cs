using System.Numerics;

namespace Stage;

public static class Alignments
{
    /// <summary>The place as shares of the width, from the left, and of the height, from the top.</summary>
    public static Vector2 Shares(this Alignment alignment) => new((int)alignment % 3 * 0.5f, (int)alignment / 3 * 0.5f);
}
