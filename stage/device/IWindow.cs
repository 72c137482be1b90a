namespace Stage;

/// <summary>The game's window: where pictures go and events come from. The game reaches it through <see cref="Screen"/>.</summary>
public interface IWindow
{
    /// <summary>Size of the picture in pixels.</summary>
    int Width { get; }

    int Height { get; }

    bool IsClosing { get; }

    string Clipboard { get; set; }

    /// <summary>Takes in what happened since the last frame and reports it to <see cref="Input"/> and <see cref="Screen"/>.</summary>
    void Poll();

    /// <summary>Shows the picture that was drawn.</summary>
    void Present();

    void Resize(int width, int height, bool fullScreen);

    /// <summary>Whether the machine may dim or lock the screen while nobody touches it.</summary>
    void AllowSleep(bool allowed);

    /// <summary>Begins to take in text, with help for languages that need it next to the caret (in pixels); null ends it.</summary>
    void TakeText(Rect? caret);
}
