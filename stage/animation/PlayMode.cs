namespace Stage;

/// <summary>Which clips give way to one that starts.</summary>
public enum PlayMode
{
    StopSameLayer = 0,
    StopAll = 4,
}
