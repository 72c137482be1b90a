namespace BrixGame;

/// <summary>Where a head widget stands in the order of drawing.</summary>
public enum HeadLayer
{
    /// <summary>Below all screens.</summary>
    Low = 0,

    /// <summary>Above the windows.</summary>
    Height = 5000,
}
