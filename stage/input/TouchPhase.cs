namespace Stage;

public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,

    /// <summary>Broken off by the system: the window lost the focus or the screen the finger. No tap.</summary>
    Canceled,
}
