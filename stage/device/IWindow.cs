namespace Stage;

/// <summary>The game's window: where pictures go and events come from.</summary>
public interface IWindow
{
    /// <summary>Size of the picture in pixels.</summary>
    int Width { get; }

    int Height { get; }

    bool IsClosing { get; }

    /// <summary>Takes in what happened since the last frame and reports it to <see cref="Input"/>.</summary>
    void Poll();

    /// <summary>Shows the picture that was drawn.</summary>
    void Present();
}
