namespace Stage;

/// <summary>Values spread evenly over a particle's life.</summary>
internal static class OverLife
{
    /// <summary>The value at a share of the life; 1 when there are none.</summary>
    public static float At(float[] values, float share)
    {
        if (values.Length == 0)
            return 1;
        var place = Math.Clamp(share, 0, 1) * (values.Length - 1);
        var from = (int)place;
        return from + 1 < values.Length ? values[from] + (values[from + 1] - values[from]) * (place - from) : values[from];
    }

    public static Color At(Color[] values, float share)
    {
        if (values.Length == 0)
            return Color.White;
        var place = Math.Clamp(share, 0, 1) * (values.Length - 1);
        var from = (int)place;
        return from + 1 < values.Length ? Color.Lerp(values[from], values[from + 1], place - from) : values[from];
    }
}
