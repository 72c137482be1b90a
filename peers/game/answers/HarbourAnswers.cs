/*
 * Answers requests about ships: looking at a dock, filling boxes, asking for help, sailing,
 * guarding and shouting. HarbourRules decides and changes the harbour of the owner, who need not
 * be the visitor. The visitor gets a reply first, and the static Tell methods then show the change
 * to everybody looking at the owner's farm. A ship moves on with time only when Look is called, so
 * Look comes before showing a dock. The static methods also serve other answers, such as those for
 * login and repairs.
 */
using BrixGame;
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>Ships, their boxes and their guards, at home and at the docks of others.</summary>
public sealed class HarbourAnswers
{
    private readonly GameServer server;
    private readonly HarbourRules rules;

    public HarbourAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        rules = server.Rules.Harbour;
        requests.On<CSShipInfoQuery>(ShowDock);
        requests.On<CSShipFinishItem>(Fill);
        requests.On<CSShipRequestHelp>(AskForHelp);
        requests.On<CSShipGo>(Sail);
        requests.On<CSShipArrival>(Arrive);
        requests.On<CSShipGuard>(GuardShip);
        requests.On<CSShipGuardHelp>(Thank);
        requests.On<CSShipsShout>(Shout);
    }

    private void ShowDock(Visitor visitor, Farm farm, CSShipInfoQuery request)
    {
        // For a player without a farm there is no reply at all.
        if (server.FarmOf(request.HumanID) is not { } owner)
            return;

        // Lets the ship catch up with the clock first, or the reply could show a stage whose time
        // is over.
        Look(server, owner);
        Harbour harbour = owner.Harbour;
        visitor.Tell(new SCShipInfoQuery
        {
            HumanID = owner.Id,
            GuardNum = harbour.Guards.Count,
            SayTime = server.Records.Left(harbour.NextShoutAt),
            Time = server.Records.Left(harbour.Until),
            BoxInfosList = [.. harbour.Crates.Select(crate => Box(owner, crate))],
            ShipRewardList = [.. rules.Pay(owner).Select(Records.Of)],
            HelpCount = harbour.HelpsLeft,
            NextShipItemSnList = [.. harbour.NextCrates.Select(crate => Records.Of(crate.Wanted))],
        });
    }

    private void Fill(Visitor visitor, Farm farm, CSShipFinishItem request)
    {
        Farm? owner = server.FarmOf(request.HumanId);
        // Farm is the one who fills the box and owner the one whose ship it is; they are the same
        // at home.
        bool granted = owner is not null && visitor.Granted(rules.Fill(farm, owner, request.BoxId, server.Clock.Now));
        visitor.Tell(new SCShipFinishItem { BoxId = request.BoxId, Result = granted });
        if (!granted)
            return;

        // Helping strengthens the bond between two players, so filling a box of one's own ship
        // leaves it alone.
        if (owner != farm)
            server.Rules.Friends.Bond(farm, owner!, BondKind.Help);
        TellOfBox(server, owner!, request.BoxId);
    }

    private void AskForHelp(Visitor visitor, Farm farm, CSShipRequestHelp request)
    {
        bool granted = visitor.Granted(rules.AskForHelp(farm, request.BoxId, server.Clock.Now));
        visitor.Tell(new SCShipRequestHelp { BoxId = request.BoxId, Result = granted, HelpCount = farm.Harbour.HelpsLeft });
        // The condition on granted sits inside the filter, so a refusal tells nobody. The asker is
        // left out, having the reply already.
        foreach (Visitor guest in server.Onlookers(farm).Where(onlooker => granted && onlooker != visitor))
            guest.Tell(new SCShipHelpUpdate { Shiphelp = true });
    }

    private void Sail(Visitor visitor, Farm farm, CSShipGo request)
    {
        var reply = new SCShipGo { Result = visitor.Granted(rules.Sail(farm, server.Clock.Now, out List<Goods> pay)) };
        // Next crates and time are read only after Sail has run, when they belong to the coming
        // ship. After a refusal these fields stay unset.
        if (reply.Result)
        {
            reply.RewardList = [.. pay.Select(Records.Of)];
            reply.NextItemList = [.. farm.Harbour.NextCrates.Select(crate => Records.Of(crate.Wanted))];
            reply.NextShipTime = server.Records.Left(farm.Harbour.Until);
            reply.Mutiple = 1;
        }
        visitor.Tell(reply);
        // The player has sent the ship off, its time has not run out, hence false.
        if (reply.Result)
            TellOfShip(server, farm, sailsNow: false);
    }

    /// <summary>The client has counted down to the ship's return.</summary>
    private void Arrive(Visitor visitor, Farm farm, CSShipArrival request)
    {
        bool moved = rules.Look(farm, server.Clock.Now);
        // Result goes by the stage, not by whether this call moved the ship. If an earlier Look
        // has already set it to Returning, moved is false and nobody is told again, but the client
        // still hears yes.
        visitor.Tell(new SCSShipArrival { Result = farm.Harbour.Stage is ShipStage.Returning or ShipStage.Docked });
        if (moved)
            TellOfShip(server, farm, sailsNow: true);
    }

    private void GuardShip(Visitor visitor, Farm farm, CSShipGuard request)
    {
        Farm? owner = server.FarmOf(request.BeGuardID);
        bool granted = owner is not null && visitor.Granted(rules.GuardShip(farm, owner, request.GuardIdx));
        visitor.Tell(new SCShipGuard { Result = granted, GuardIdx = request.GuardIdx });
        if (!granted)
            return;

        // Here the visitor is the guard, and both the bond and the new list of guards follow only
        // a granted request.
        server.Rules.Friends.Bond(farm, owner!, BondKind.Help);
        TellOfGuards(server, owner!);
    }

    private void Thank(Visitor visitor, Farm farm, CSShipGuardHelp request)
    {
        // The guard is found by slot number, then looked up as a farm. An empty slot or a player
        // without a farm gives null, and the reply says no without asking the rules.
        Farm? guard = farm.Harbour.Guards.Find(guard => guard.Slot == request.GuardIdx) is { } at ? server.FarmOf(at.Player) : null;
        visitor.Tell(new SCShipGuardHelp { Result = guard is not null && visitor.Granted(rules.Thank(farm, guard, request.GuardIdx)), GuardIdx = request.GuardIdx });
    }

    /// <summary>
    /// Time is read after Shout, so a granted shout already reports the wait until the next one.
    /// </summary>
    private void Shout(Visitor visitor, Farm farm, CSShipsShout request) =>
        visitor.Tell(new SCShipShout { Result = visitor.Granted(rules.Shout(farm, server.Clock.Now)), Time = server.Records.Left(farm.Harbour.NextShoutAt) });

    /// <summary>Lets a ship do what its time has come for, and everybody on the farm see it.</summary>
    /// <param name="newcomer">Somebody who has yet to be told where the ship is.</param>
    public static void Look(GameServer server, Farm owner, Visitor? newcomer = null)
    {
        // The rules say whether the ship has moved; if not, there is nothing to tell.
        if (!server.Rules.Harbour.Look(owner, server.Clock.Now))
            return;

        // The newcomer is left out because the caller shows the ship to that visitor afterwards.
        // With null nobody is left out.
        foreach (Visitor onlooker in server.Onlookers(owner).Where(onlooker => onlooker != newcomer))
            TellOfShip(server, onlooker, owner, sailsNow: true);
    }

    /// <summary>Shows everybody on a farm where its ship is.</summary>
    public static void TellOfShip(GameServer server, Farm owner, bool sailsNow)
    {
        foreach (Visitor onlooker in server.Onlookers(owner))
            TellOfShip(server, onlooker, owner, sailsNow);
    }

    /// <summary>Shows a player where the ship of a farm is.</summary>
    /// <param name="sailsNow">Whether its time has run out this moment, so that it leaves by itself.</param>
    public static void TellOfShip(GameServer server, Visitor visitor, Farm owner, bool sailsNow)
    {
        // A farm whose harbour has no stage yet sends nothing.
        if (owner.Harbour.Stage == ShipStage.None)
            return;

        // Any stage other than Docked and Returning is shown as going. Guards are listed only for
        // a docked ship, and for that the visitor must have a farm open.
        visitor.Tell(new SCShipGuardInfoQuery
        {
            HumanID = owner.Id,
            State = owner.Harbour.Stage switch { ShipStage.Docked => EShipStageState.YES, ShipStage.Returning => EShipStageState.COMEING, _ => EShipStageState.GOING },
            IsCountDownEnd = sailsNow,
            HumanInfoList = owner.Harbour.Stage == ShipStage.Docked ? Slots(server, owner, visitor.Farm!) : [],
            Finish = owner.Harbour.Crates.Count(crate => crate.IsFull),
            Total = owner.Harbour.Crates.Count,
        });
    }

    /// <summary>Tells everybody on a farm that a box of its ship has been filled.</summary>
    public static void TellOfBox(GameServer server, Farm owner, int id)
    {
        // The id must belong to a crate of this ship, as Fill makes sure by calling only after the
        // rules have agreed. The box is made once and sent to all alike.
        DShipBox box = server.Records.Of(owner, owner.Harbour.Crates.Find(crate => crate.Id == id)!, server.FarmOf);
        foreach (Visitor onlooker in server.Onlookers(owner))
        {
            onlooker.Tell(new SCShipBoxUpdate { Type = ESyncType.MOD, Box = box });
            // Guests also learn whether the ship still needs help; the owner is not sent this.
            if (onlooker.Farm != owner)
                onlooker.Tell(new SCShipHelpUpdate { Shiphelp = HarbourRules.NeedsHelp(owner) });
        }
    }

    /// <summary>Tells everybody on a farm who guards its ship.</summary>
    public static void TellOfGuards(GameServer server, Farm owner)
    {
        // The list is made anew for each onlooker, because the record of a guard depends on who
        // looks at it.
        foreach (Visitor onlooker in server.Onlookers(owner))
            onlooker.Tell(new SCShipGuardInfoUpdate { Type = ESyncType.MOD, GuardList = Slots(server, owner, onlooker.Farm!) });
    }

    /// <summary>
    /// Slots are numbered from 1, and each one gets an entry, whether guarded or not.
    /// </summary>
    private static List<DShipGuardInfo> Slots(GameServer server, Farm owner, Farm viewer) =>
        [.. Enumerable.Range(1, HarbourRules.Frigates).Select(slot => Records.OfGuard(owner, slot, viewer, server.FarmOf))];

    private DShipBox Box(Farm owner, Crate crate) => server.Records.Of(owner, crate, server.FarmOf);
}
