namespace BrixGame;

/// <summary>How far a crop has come.</summary>
public enum CropState
{
    Idle,
    Sowing,
    Seedling,
    Growing,
    Mature,

    /// <summary>Its harvest is being shown.</summary>
    Reward,
}
