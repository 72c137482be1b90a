/*
 * Says how a WindowEvent is read: for Wheel, its Position holds turns, not a place.
 */
namespace Stage;

internal enum WindowEventKind
{
    MouseMoved,
    MouseDown,
    MouseUp,
    Wheel,
    FingerDown,
    FingerMoved,
    FingerUp,
    FingerCanceled,
    KeyDown,
    KeyUp,
    Text,
    Composition,
    FocusLost,
}
