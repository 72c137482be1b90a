namespace BrixGame;

/// <summary>A depot at the edge of the screen, with how full it is. It shows itself while something arrives.</summary>
public sealed class DepotChip : GameUIComponent
{
    private const float Stay = 2.5f;

    private GameLabel? text;
    private GameUIComponent? icon;

    public void Show(int held, int room)
    {
        text?.Text = held < room ? $"{held}/{room}" : $"{GameConst.MissingCountColor}{held}/{room}{GameConst.MissingCountColorEnd}";
        Visible = true;
        TimerMod.TimeFuncAddTime(Leave, Stay);
    }

    public void Land(int held, int room)
    {
        Show(held, room);
        icon?.PlayTweenFowrard();
    }

    protected override void OnInit()
    {
        base.OnInit();
        text = Make<GameLabel>("Text");
        icon = Make<GameUIComponent>("Icon");
    }

    private void Leave() => Visible = false;
}
