/*
 * Keeps a size and a clipboard text in memory and ignores events, pictures, sleep and text input.
 * Resize takes effect at once and tells Screen, which raises Resized only if the size differs.
 */
namespace Stage;

/// <summary>Stands in for a window where only the behaviour counts.</summary>
public sealed class NoWindow(int width = 432, int height = 768) : IWindow
{
    public int Width { get; private set; } = width;

    public int Height { get; private set; } = height;

    public bool IsClosing => false;

    public string Clipboard { get; set; } = "";

    public void Poll() { }

    public void Present() { }

    public void Resize(int width, int height, bool fullScreen)
    {
        (Width, Height) = (width, height);
        Screen.TellSize(width, height);
    }

    public void AllowSleep(bool allowed) { }

    public void TakeText(Rect? caret) { }
}
