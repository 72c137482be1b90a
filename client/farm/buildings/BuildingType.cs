namespace BrixGame;

/// <summary>Names for what the tables say about buildings.</summary>
public static class BuildingType
{
    /// <summary>Buildings that the game knows by their numbers.</summary>
    public enum BuildingTypeEnum
    {
        Granary = 1003,
        Goods = 1004,
        Manufacture = 2002,
    }

    /// <summary>What a building does.</summary>
    public enum BuildingFunctionEnum
    {
        MainHouse = 1,
        OrderPanel = 2,
        Granary = 3,
        Goods = 4,
        Block = 5,
        Production = 6,
        Incubation = 7,
        FruitTree = 8,
        DecorationsBuild = 101,
        ObstacleTree = 102,
        ShopHouse = 103,
        AdsHouse = 104,
        Marina = 105,
        VoiceHouse = 201,
        DecorationsFenceStart = 700,
        DecorationsFenceEnd = 799,
        League = 901,
        LeagueRequest = 902,
        leagueDonateLog = 903,
    }
}
