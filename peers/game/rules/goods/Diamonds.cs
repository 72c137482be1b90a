using BrixGame;

namespace Peers.Game.Rules;

/// <summary>What impatience costs: the client shows the player the same prices.</summary>
public sealed class Diamonds
{
    private readonly float factor = GameTables.Fraction("DIAMOND_SPEED_PARAM_A");
    private readonly float power = GameTables.Fraction("DIAMOND_SPEED_PARAM_B");

    /// <summary>The price for not having to wait.</summary>
    public int ForWait(long milliseconds) => Math.Max(1, Rounded(Math.Ceiling(Math.Max(0, milliseconds) / 60_000.0)));

    /// <summary>The price of one item that is missing: what it is worth, and the time that its making takes.</summary>
    public int ForItem(ConfItem item)
    {
        int worth = item.costDiamond + (int)((double)Math.Max(0, item.price - item.costPrice) / item.coefficient + 0.5);
        double minutes = GameTables.MinutesToMake(item);
        return Math.Max(0, worth) + (minutes > 0 ? Math.Max(1, Rounded(minutes)) : 0);
    }

    private int Rounded(double minutes) => (int)(factor * Math.Pow(minutes, power) + 0.5);
}
