namespace BrixGame;

/// <summary>What a player can tell friends outside of the game about.</summary>
public enum FB_SHARE_TYPE
{
    Level = 1,
    AchievementValue = 2,
    AchievementPoint = 3,
    Ranking = 4,
}
