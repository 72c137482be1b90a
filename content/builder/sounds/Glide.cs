namespace Builder.Sounds;

/// <summary>A value that moves evenly through its stations while a note lasts.</summary>
internal readonly struct Glide(params float[] stations)
{
    public bool IsSet => stations is { Length: > 0 };

    public bool IsConstant => stations.Length == 1;

    public float At(float share)
    {
        var place = Math.Clamp(share, 0, 1) * (stations.Length - 1);
        var from = Math.Min((int)place, Math.Max(0, stations.Length - 2));
        return stations.Length == 1 ? stations[0] : stations[from] + (stations[from + 1] - stations[from]) * (place - from);
    }
}
