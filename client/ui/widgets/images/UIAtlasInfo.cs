namespace BrixGame;

/// <summary>Which textures lie in an atlas whose transparency is stored apart. The game's sheets keep theirs, so there are none.</summary>
public static class UIAtlasInfo
{
    /// <summary>Where in the alpha texture a picture's transparency stands; the grey variants draw the picture grey.</summary>
    public enum AlphaChannel
    {
        Channel_R,
        Channel_G,
        Channel_B,
        Channel_R_Gray,
        Channel_G_Gray,
        Channel_B_Gray,
    }

    /// <summary>The atlas's alpha texture by the texture's name.</summary>
    public static readonly Dictionary<string, string> textureMap = [];

    public static readonly Dictionary<string, AlphaChannel> textureChannelMap = [];

    /// <summary>Called before the tables are first read.</summary>
    public static void OnInit()
    {
    }
}
