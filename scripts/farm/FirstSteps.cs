namespace BrixGame;

/// <summary>Shows a new player how to harvest and to sow, if he does not find out by himself.</summary>
public sealed class FirstSteps : BrixModule
{
    private const string Trays = "UI-ZhongZhi", Sickle = "ShouHuo:Image:Image";

    /// <summary>Seconds that the player has for a step before it is shown: the first time, and when he has seen it before.</summary>
    private const float Patience = 1.2f, LongPatience = 12;

    /// <summary>The first harvest is seen to fly off before the empty earth asks for seeds.</summary>
    private const float HarvestTime = 3.5f;

    /// <summary>While one of these is open the player is busy with something else.</summary>
    private static readonly string[] distractions = [BuildUI.Template, PenUI.Template, ProductionUI.Template, OrdersUI.Template];

    private readonly HashSet<Step> shown = [];
    private GameUIComponent? sickle;
    private Step step;
    private float since;
    private bool isSickleOut, areSeedsOut, isDismissed;

    private enum Step
    {
        None,
        TouchCrop,
        Harvest,
        TouchPlot,
        Sow,
    }

    private static HandUI? Hand => FrameMgr.Instance.GetFrame(HandUI.Template)?.LogicHandler as HandUI;

    public override void Start()
    {
        Events.UI.ShowRewardPage += _ => isSickleOut = true;
        Events.UI.HideRewardPage += _ => isSickleOut = false;
        Events.UI.ShowSowingPage += _ => areSeedsOut = true;
        Events.UI.HideSowingPage += _ => areSeedsOut = false;
        Events.Guide.CloseGuideByGM += () => isDismissed = true;
        Events.Game.ClearGameData += Forget;
    }

    public override void Update()
    {
        if (Hand is not { } hand)
            return;

        var next = Next();
        if (next != step)
        {
            (step, since) = (next, TimeUtil.RealtimeSinceStartup);
            hand.IsShowing = false;
        }
        else if (step != Step.None && !hand.IsShowing && TimeUtil.RealtimeSinceStartup - since > Wait())
        {
            shown.Add(step);
            Prepare(hand);
            hand.IsShowing = true;
        }
    }

    /// <summary>The next player begins anew, with screens of his own.</summary>
    private void Forget()
    {
        shown.Clear();
        (sickle, step, isSickleOut, areSeedsOut, isDismissed) = (null, Step.None, false, false, false);
    }

    private float Wait() => shown.Contains(step) ? LongPatience : step == Step.TouchPlot ? HarvestTime : Patience;

    private static bool IsOpen(string screen) => FrameMgr.Instance.IsVisible(screen);

    private static bool IsRipe(Block plot) => plot.CanReward;

    private static bool IsFree(Block plot) => plot.CanSowing;

    private Step Next()
    {
        if (isDismissed || Events.PlayerInfoEvent.GetPlayerLevel.SafeInvoke() > 1 || Array.Exists(distractions, IsOpen))
            return Step.None;

        var (isRipe, isFree) = (Building.blockListSet.Exists(IsRipe), Building.blockListSet.Exists(IsFree));
        if (isSickleOut && isRipe)
            return Step.Harvest;
        if (areSeedsOut && isFree)
            return Step.Sow;
        if (isRipe)
            return Step.TouchCrop;
        return isFree ? Step.TouchPlot : Step.None;
    }

    private void Prepare(HandUI hand)
    {
        var trays = FrameMgr.Instance.GetFrame(Trays)?.LogicHandler;
        // The trays are made anew for every account.
        if (sickle is { IsDispose: true })
            sickle = null;

        hand.From = step switch
        {
            Step.Harvest => sickle ??= trays?.Make<GameUIComponent>(Sickle),
            Step.Sow => trays?.GetGuideUIItem(0),
            _ => null,
        };
        hand.Places.Clear();
        foreach (var plot in Building.blockListSet.FindAll(step is Step.TouchCrop or Step.Harvest ? IsRipe : IsFree))
        {
            hand.Places.Add(plot.Position);
            if (hand.From is null)
                return;
        }
    }
}
