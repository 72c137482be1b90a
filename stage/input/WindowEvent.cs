using System.Numerics;

namespace Stage;

/// <summary>One thing that happened to the window. Places are pixels from the lower left.</summary>
/// <param name="Device">The finger's number with the system, or the mouse button (0 left, 1 right, 2 middle).</param>
/// <param name="Position">The place, or the turns of the wheel.</param>
internal readonly record struct WindowEvent(
    WindowEventKind Kind, Vector2 Position = default, long Device = 0, Key Key = Key.None, string Text = "",
    bool Shift = false, bool Control = false, bool Alt = false, bool IsRepeat = false);
