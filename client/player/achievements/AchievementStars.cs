using msg;

namespace BrixGame;

/// <summary>The three stars of an achievement: one is lit for each layer that was reached.</summary>
internal sealed class AchievementStars(params GameImage?[] imgStars)
{
    private const string Lit = "chengjiu-11.png", Dark = "chengjiu-10.png";

    private int starCount;

    public int StarCount
    {
        get => starCount;
        set
        {
            starCount = Math.Max(0, value);
            for (var i = 0; i < imgStars.Length; i++)
                imgStars[i]?.Sprite = i < starCount ? Lit : Dark;
        }
    }

    /// <summary>How many layers were reached.</summary>
    public static int CountOf(DAchievement record) => record.Layer - (record.State == EAchievementState.UNDERWAY ? 1 : 0);
}
