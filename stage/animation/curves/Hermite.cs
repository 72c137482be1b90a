namespace Stage;

/// <summary>The shares of two keys and their slopes in a value between them.</summary>
internal readonly struct Hermite
{
    public readonly float From, To, FromSlope, ToSlope;

    /// <param name="t">Where between the keys, from 0 to 1.</param>
    /// <param name="length">The time between the keys.</param>
    public Hermite(float t, float length)
    {
        var t2 = t * t;
        var t3 = t2 * t;
        To = 3 * t2 - 2 * t3;
        From = 1 - To;
        FromSlope = (t3 - 2 * t2 + t) * length;
        ToSlope = (t3 - t2) * length;
    }
}
