using Stage;

namespace BrixGame;

/// <summary>Lets the time pass for every count-down on the screen.</summary>
public class CountDownMod : BrixModule
{
    private readonly List<GameUIComponent> countDownList = [];
    private readonly List<GameUIComponent> passing = [];

    public CountDownMod() => Instance = this;

    public static CountDownMod? Instance { get; private set; }

    public override void Start()
    {
        GameCountDown.AddToUpdateList += AddToUpdateList;
        GameCountDown.DeleteToUpdateList += DeleteToUpdateList;
    }

    public void AddToUpdateList(GameUIComponent widget)
    {
        if (!countDownList.Contains(widget))
            countDownList.Add(widget);
    }

    public void DeleteToUpdateList(GameUIComponent widget) => countDownList.Remove(widget);

    public override void Update()
    {
        // Whoever hears that a time is over may start and stop others.
        passing.AddRange(countDownList);
        foreach (var widget in passing)
        {
            if (countDownList.Contains(widget))
                UILogicBase.Tell(widget, this, static (widget, mod) => ((CountDownMod)mod!).Advance(widget));
        }

        passing.Clear();
    }

    /// <summary>Time passes whatever the game is doing.</summary>
    public override void OnStateChange()
    {
    }

    private void Advance(GameUIComponent widget)
    {
        if (widget is ICountDown countDown && countDown.ChangeUpdate(Time.Delta))
            countDownList.Remove(widget);
    }
}
