namespace Stage;

/// <summary>Stands in for a window where only the behaviour counts.</summary>
public sealed class NoWindow(int width = 432, int height = 768) : IWindow
{
    public int Width { get; set; } = width;

    public int Height { get; set; } = height;

    public bool IsClosing => false;

    public void Poll() { }

    public void Present() { }
}
