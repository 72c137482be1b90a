namespace BrixGame;

/// <summary>What a skill of a league makes better for its members.</summary>
public enum SkillKind
{
    CropTime = 1,
    CropAmount = 2,
    AnimalTime = 3,
    ProductionTime = 4,
    OrderCoins = 5,
    OrderExperience = 6,
    ShipReward = 7,
    GuardStrength = 8,
    DepotSize = 9,
}
