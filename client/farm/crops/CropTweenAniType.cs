namespace BrixGame;

/// <summary>How a crop moves for a moment.</summary>
public enum CropTweenAniType
{
    /// <summary>Its plot was tapped.</summary>
    Click,

    /// <summary>What was harvested drops to the ground.</summary>
    Reward,

    /// <summary>Its plot was put down.</summary>
    DragEnd,
}
