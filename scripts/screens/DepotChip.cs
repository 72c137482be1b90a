namespace BrixGame;

/// <summary>A depot at the edge of the screen, with how full it is. It shows itself while something arrives.</summary>
public sealed class DepotChip : GameUIComponent
{
    private const float Stay = 2.5f;

    /// <summary>A red that can be read on dark wood.</summary>
    private const string WhenFull = "#FFB09A";

    private GameLabel? text;
    private GameUIComponent? icon;

    public void Show(int held, int room)
    {
        text?.Text = held < room ? $"{held}/{room}" : $"<color={WhenFull}>{held}/{room}</color>";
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
