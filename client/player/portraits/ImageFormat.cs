namespace BrixGame;

/// <summary>What the first bytes of a picture file say that it is.</summary>
public enum ImageFormat
{
    Tiff = 0,
    Png = 1,
    Jpg = 2,
    Gif = 3,
    Unknown = 4,
}
