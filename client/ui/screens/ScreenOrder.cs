namespace BrixGame;

/// <summary>The bands in which the screens are drawn, from the back to the front: the sorting orders of their templates' canvases.</summary>
/// <remarks>Of the screens with the same order, one is shown at a time.</remarks>
public static class ScreenOrder
{
    /// <summary>Badges over the farm.</summary>
    public const int Heads = (int)HeadLayer.Low;

    /// <summary>The farm's own buttons and counters, up to the backdrop.</summary>
    public const int Hud = 1;

    /// <summary>The dark backdrop of the windows.</summary>
    public const int Backdrop = 900;

    /// <summary>Windows. One that is opened from another and leaves it on the screen stands higher.</summary>
    public const int Windows = 1000;

    /// <summary>Rewards on their way to their counters.</summary>
    public const int Rewards = (int)HeadLayer.Height;

    public const int Clouds = 6000;

    /// <summary>Covers the game until it is playable.</summary>
    public const int Loading = 8000;

    /// <summary>A question must be read wherever it is put. Even the dragon, which its raid lifts to 10001, stays behind.</summary>
    public const int Alerts = 10500;

    /// <summary>Whatever the player does, it waits for the line to the server.</summary>
    public const int Connection = 11000;

    /// <summary>Short notes that take no touches.</summary>
    public const int Tips = 11100;
}
