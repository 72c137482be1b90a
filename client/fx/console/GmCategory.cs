namespace BrixGame;

/// <summary>The tabs of the console, by the numbers that they have in its table.</summary>
[ForScripts]
public enum GmCategory
{
    Game = 1,
    Level = 2,
    Picture = 3,
}
