namespace BrixGame;

/// <summary>What achievements count. The values are also the numbers of the achievements.</summary>
public enum AchievementKind
{
    CropsHarvested = 1,
    WheatHarvested = 2,
    AnimalsFed = 3,
    EggsCollected = 4,
    MilkCollected = 5,
    FruitPicked = 6,
    GoodsMade = 7,
    BreadBaked = 8,
    OrdersDelivered = 9,
    ShipsSent = 10,
    BoxesHelped = 11,
    ShipsGuarded = 12,
    RaidsWon = 13,
    RaidsRepelled = 14,
    BuildingsBuilt = 15,
    DecorationsPlaced = 16,
    ObstaclesCleared = 17,
    LandOpened = 18,
    FriendsMade = 20,
    CoinsEarned = 22,
}
