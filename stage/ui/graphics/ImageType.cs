namespace Stage;

/// <summary>How an image puts its sprite into the rectangle.</summary>
public enum ImageType
{
    /// <summary>Stretched as a whole.</summary>
    Simple,

    /// <summary>Corners within the sprite's border keep their size, edges and middle are stretched.</summary>
    Sliced,

    /// <summary>Repeated in its own size.</summary>
    Tiled,

    /// <summary>Only a share of it, for progress bars and clocks.</summary>
    Filled,
}
