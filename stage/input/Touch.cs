using System.Numerics;

namespace Stage;

/// <summary>A finger on the screen, or the left mouse button. Places are pixels from the lower left.</summary>
/// <param name="Finger">Stays the same while the finger is down; the first one down has 0.</param>
/// <param name="Start">Where it came down.</param>
/// <param name="Delta">The way since the last frame.</param>
/// <param name="TapCount">1 for a single tap, 2 when it follows another one fast at the same place, and so on.</param>
/// <param name="StartTime">When it came down, in unscaled time.</param>
public readonly record struct Touch(int Finger, TouchPhase Phase, Vector2 Position, Vector2 Start, Vector2 Delta, int TapCount, double StartTime)
{
    /// <summary>Whether the finger is on the screen; it has left it in the frame in which the touch ends.</summary>
    public bool IsDown => Phase is not (TouchPhase.Ended or TouchPhase.Canceled);
}
