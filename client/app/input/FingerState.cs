namespace BrixGame;

/// <summary>What a finger has turned out to do so far.</summary>
internal enum FingerState
{
    Undecided,
    ShortTapped,
    LongTapping,
    Dragging,

    /// <summary>It was one of several: it can still drag, but not tap.</summary>
    Joined,
}
