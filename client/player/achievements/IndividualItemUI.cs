/*
 * Fills a small display of one achievement straight from its server record. Setting DInfo looks up
 * the terms by Sn and writes icon, name, stars and day into the widgets that OnInit found, so
 * OnInit has to come first.
 */
using msg;

namespace BrixGame;

/// <summary>An achievement on a player's page.</summary>
public sealed class IndividualItemUI : GameUIComponent
{
    private GameImage? imgIcon;
    private GameLabel? lbName, lbTime;
    private AchievementStars? stars;
    private DAchievement? dInfo;

    public int StarCount { set => stars?.StarCount = value; }

    public DAchievement? DInfo
    {
        get => dInfo;
        set
        {
            dInfo = value;
            // The record is kept even when it is null or has no terms, but the widgets then go on
            // showing the former one.
            if (value is null || ConfAchievementTerms.Get((int)value.Sn) is not { } terms)
                return;

            imgIcon?.Sprite = terms.Icon;
            lbName?.Text = terms.Name;
            StarCount = AchievementStars.CountOf(value);
            lbTime?.Text = AchievementInfo.DayOf(value);
        }
    }

    protected override void OnInit()
    {
        base.OnInit();
        imgIcon = Make<GameImage>("Box:Icon");
        lbName = Make<GameLabel>("Box:Name");
        lbTime = Make<GameLabel>("Box:Day");
        stars = new AchievementStars(Make<GameImage>("Box:Star :StarValue1"), Make<GameImage>("Box:Star :StarValue2"), Make<GameImage>("Box:Star :StarValue3"));
    }
}
