namespace Stage;

/// <summary>Chance that changes smoothly from place to place, and is the same every time: for wind, flicker and shaking.</summary>
public static class Noise
{
    /// <summary>A value from 0 to 1, with hills and hollows about one unit apart; one half at whole coordinates.</summary>
    public static float At(float x, float y)
    {
        var (column, row) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        var (u, v) = (x - column, y - row);
        var below = float.Lerp(Slope(column, row, u, v), Slope(column + 1, row, u - 1, v), Ease(u));
        var above = float.Lerp(Slope(column, row + 1, u, v - 1), Slope(column + 1, row + 1, u - 1, v - 1), Ease(u));
        // Slopes of length 1 reach at most half the root of two.
        return Math.Clamp(0.5f + float.Lerp(below, above, Ease(v)) / MathF.Sqrt(2), 0, 1);
    }

    private static float Ease(float share) => share * share * share * (share * (share * 6 - 15) + 10);

    /// <summary>The height, at an offset from a corner of the grid, of the tilted plane that belongs to that corner.</summary>
    private static float Slope(int column, int row, float x, float y)
    {
        var hash = (uint)column * 0x9E3779B1u ^ (uint)row * 0x85EBCA77u ^ 0x27D4EB2Fu;
        hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
        hash = (hash ^ hash >> 13) * 0x297A2D39u;
        var (sin, cos) = MathF.SinCos((hash >> 16) * (MathF.Tau / 65536));
        return cos * x + sin * y;
    }
}
