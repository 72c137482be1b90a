using System.Numerics;

namespace Stage;

/// <summary>The window as the game sees it: its size, its state, and what it can do for the player.</summary>
public static class Screen
{
    /// <summary>The size of the picture in pixels has changed.</summary>
    public static event Action? Resized;

    /// <summary>The window got (true) or lost the keyboard.</summary>
    public static event Action<bool>? FocusChanged;

    /// <summary>The window was put away (true) or is back.</summary>
    public static event Action<bool>? MinimizedChanged;

    /// <summary>Size of the picture in pixels.</summary>
    public static Vector2 Size { get; private set; } = new(432, 768);

    public static bool HasFocus { get; private set; } = true;

    public static bool IsMinimized { get; private set; }

    /// <summary>The text that the player copied last, here or elsewhere.</summary>
    public static string Clipboard { get => Window.Clipboard; set => Window.Clipboard = value; }

    internal static IWindow Window { get; set; } = new NoWindow();

    public static void Resize(int width, int height, bool fullScreen = false) => Window.Resize(width, height, fullScreen);

    /// <summary>Whether the machine may dim or lock the screen while nobody touches it.</summary>
    public static void AllowSleep(bool allowed) => Window.AllowSleep(allowed);

    /// <summary>Begins to take in text; the caret's place, in pixels from the lower left, is where input methods show their help.</summary>
    public static void BeginText(Rect caret)
    {
        Input.IsWriting = true;
        Window.TakeText(caret);
    }

    public static void EndText()
    {
        Input.IsWriting = false;
        Window.TakeText(null);
    }

    internal static void TellSize(int width, int height)
    {
        if (Size == new Vector2(width, height))
            return;
        Size = new Vector2(width, height);
        Resized?.Invoke();
    }

    internal static void TellFocus(bool has)
    {
        if (HasFocus == has)
            return;
        HasFocus = has;
        if (!has)
            Input.Report(new WindowEvent(WindowEventKind.FocusLost));
        FocusChanged?.Invoke(has);
    }

    internal static void TellMinimized(bool minimized)
    {
        if (IsMinimized == minimized)
            return;
        IsMinimized = minimized;
        MinimizedChanged?.Invoke(minimized);
    }

    /// <summary>Forgets the listeners, and takes the window as it is.</summary>
    internal static void Reset(IWindow window)
    {
        (Resized, FocusChanged, MinimizedChanged) = (null, null, null);
        (HasFocus, IsMinimized) = (true, false);
        Window = window;
        Size = new Vector2(window.Width, window.Height);
    }
}
