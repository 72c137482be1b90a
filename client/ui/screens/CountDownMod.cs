using Stage;

namespace BrixGame;

/// <summary>Lets the time pass for every count-down on the screen.</summary>
public class CountDownMod : BrixModule
{
    /// <summary>Each with the time up to which it has counted.</summary>
    private readonly OrderedDictionary<GameUIComponent, double> countDownList = [];
    private readonly List<GameUIComponent> passing = [];

    public CountDownMod() => Instance = this;

    public static CountDownMod? Instance { get; private set; }

    public override void Start()
    {
        GameCountDown.AddToUpdateList += AddToUpdateList;
        GameCountDown.DeleteToUpdateList += DeleteToUpdateList;
    }

    public void AddToUpdateList(GameUIComponent widget) => countDownList.TryAdd(widget, Time.UnscaledNow);

    public void DeleteToUpdateList(GameUIComponent widget) => countDownList.Remove(widget);

    public override void Update()
    {
        // Whoever hears that a time is over may start and stop others.
        passing.AddRange(countDownList.Keys);
        foreach (var widget in passing)
        {
            if (countDownList.ContainsKey(widget))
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
        var time = (float)(Time.UnscaledNow - countDownList[widget]);
        countDownList[widget] = Time.UnscaledNow;
        if (widget is ICountDown countDown && countDown.ChangeUpdate(time))
            countDownList.Remove(widget);
    }
}
