namespace Stage;

/// <summary>When a queued clip starts.</summary>
public enum QueueMode
{
    /// <summary>When all clips before it have ended. One that loops never does.</summary>
    CompleteOthers,

    PlayNow,
}
