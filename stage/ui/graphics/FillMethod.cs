namespace Stage;

/// <summary>Which way a filled image grows.</summary>
public enum FillMethod
{
    Horizontal,
    Vertical,

    /// <summary>A quarter turn about a corner.</summary>
    Radial90,

    /// <summary>Half a turn about the middle of an edge.</summary>
    Radial180,

    /// <summary>A whole turn about the middle.</summary>
    Radial360,
}
