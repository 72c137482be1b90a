using msg;

namespace BrixGame;

/// <summary>What happens at the harbour that is shown, whether its screen is open or not: cargo comes on board, raiders and guards come.</summary>
public sealed class Harbour : BrixModule
{
    /// <summary>Seconds for which no words stand in the way of a raid.</summary>
    private const float RaidTime = 3.2f;

    private int full, boxes;

    public override void Start()
    {
        Server.On<SCShipGuardInfoQuery>(stage => (full, boxes) = (stage.Finish, stage.Total));
        Server.On<SCShipBoxUpdate>(Stow);
        // It comes with the farm, before there is a dock to hear it.
        Server.On<SCShipHelpUpdate>(static news => PlayerInfo.Instance.NeighIsNeedShipHelp = news.Shiphelp);
        Server.On<SCShipGo>(CastOff);
        Server.On<SCShipBeAttachHint>(Warn);
        Server.On<SCShipGuard>(static answer => Say(answer.Result, "ShipGuarding"));
        Server.On<SCShipGuardHelp>(static answer => Say(answer.Result, "ShipThanked"));
        Server.On<SCShipShout>(static answer => Say(answer.Result, "ShipShouted"));
    }

    private static void Say(bool isTrue, string text, params object[] words)
    {
        if (isTrue)
            Tips.Say(text, words);
    }

    private static void CastOff(SCShipGo answer)
    {
        if (answer.Result && Visits.Host is null)
            Events.Ship.ShipGoAway.SafeInvoke();
    }

    private static void Warn(SCShipBeAttachHint raid)
    {
        if (Visits.Host is not null)
            return;

        // Another account may have the screen by then.
        var (owner, text) = (PlayerInfo.Instance.HumanId, raid.Guard ? "ShipDefended" : "ShipRaided");
        TimerMod.SetTimeout(() => Say(owner == PlayerInfo.Instance.HumanId, text, AdvancedText.Escape(raid.Name)), RaidTime);
    }

    private void Stow(SCShipBoxUpdate news)
    {
        if (boxes > 0 && CargoBox.IsFull(news.Box!))
            Events.Ship.OnActUpdateShipFinishProgress.SafeInvoke((float)++full / boxes);
    }
}
