/*
 * Gives items, resets the account and sets the speed of the clock, for players on a server that
 * allows it. Each handler asks Admits first, and the one flag from the constructor holds for all
 * visitors alike. The speed belongs to the server's clock, so it changes for everybody.
 */
using System.Globalization;
using BrixGame;
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>What developers may do to the account that they play with. Everybody else is refused.</summary>
public sealed class DeveloperAnswers
{
    /// <summary>What an account may be given of a kind. All that it earns later still fits into the sums.</summary>
    private const int Most = 1_000_000_000;

    private readonly GameServer server;
    private readonly bool allowed;

    public DeveloperAnswers(GameServer server, Requests requests, bool allowed)
    {
        this.server = server;
        this.allowed = allowed;
        requests.On<CSGmAddItem>(AddItem);
        requests.On<CSGmClearAccount>(ClearAccount);
        requests.On<CSGmCmd>(Run);
    }

    private void AddItem(Visitor visitor, Farm farm, CSGmAddItem request)
    {
        // RefusalOf is asked only once the visitor is admitted, and the reward is given only after
        // both have agreed.
        bool granted = Admits(visitor) && visitor.Granted(RefusalOf(farm, request.Id, request.Num));
        if (granted)
            server.Rules.Levels.Reward(farm, request.Id, request.Num);
        visitor.Tell(new SCGmAddItemResult { Result = granted });
    }

    private Refusal RefusalOf(Farm farm, int item, int amount)
    {
        // The amount may be negative to take items away, but not more than are there: 3 held and
        // -5 asked gives -2 and is refused. The cast to long keeps the sum from overflowing.
        if (ConfItem.Get(item) is null || farm.Count(item) + (long)amount < 0)
            return Refusal.BadCommand;

        // What counts against the limit depends on the item: experience counts the player's own,
        // goods of a depot count all that the depot holds, and the rest count their own number.
        long held = item == Money.Experience ? farm.Player.Exp
            : server.Rules.Depots.DepotOf(item) is { } depot ? server.Rules.Depots.Filling(farm, depot)
            : farm.Count(item);
        // With 999,999,990 held, 10 more reach the limit and are granted, 11 are too many. Taking
        // away is not held to the limit.
        return amount > 0 && held + amount > Most ? Refusal.TooMany : Refusal.None;
    }

    private void ClearAccount(Visitor visitor, Farm farm, CSGmClearAccount request)
    {
        if (!Admits(visitor))
            return;

        // The visitor is forgotten before the farm starts again, and is told to log in anew only
        // when the new start is made.
        server.Forget(visitor);
        server.StartAgain(farm);
        visitor.Tell(new SCRelogin());
    }

    /// <summary>Understands "speed 10": the farms grow ten times faster.</summary>
    private void Run(Visitor visitor, Farm farm, CSGmCmd request)
    {
        if (!Admits(visitor))
            return;

        // The command must be exactly two parts, so a second space between them is refused.
        // IsFinite keeps out NaN, which Clamp would let through. After that -3 becomes 0 and
        // 200000 becomes 100000.
        if (request.Command.Split(' ') is ["speed", var factor] && double.TryParse(factor, CultureInfo.InvariantCulture, out double speed) && double.IsFinite(speed))
            server.Clock.Speed = Math.Clamp(speed, 0, 100_000);
        else
            visitor.Hint((int)Refusal.BadCommand);
    }

    private bool Admits(Visitor visitor) => visitor.Granted(allowed ? Refusal.None : Refusal.NoDeveloper);
}
