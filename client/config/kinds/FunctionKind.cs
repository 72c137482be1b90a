namespace BrixGame;

/// <summary>Functions of the game that open at a level.</summary>
public enum FunctionKind
{
    Orders = 1,
    Shop = 2,
    Friends = 3,
    Achievements = 4,
    Harbour = 5,
    Raids = 6,
    League = 7,
    Rankings = 8,
    Chat = 9,
    Mail = 10,
    Store = 11,
}
