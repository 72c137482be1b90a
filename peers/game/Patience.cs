using BrixGame.Net;

namespace Peers.Game;

/// <summary>How much more the server puts up with from one client: it grows with time, up to a limit.</summary>
public sealed class Patience(double perSecond, double most)
{
    private double spent;
    private long last = ArqUtils.TickSinceStartup64();

    /// <summary>Answers false when it has run out.</summary>
    public bool Spend(double amount)
    {
        long now = ArqUtils.TickSinceStartup64();
        spent = Math.Max(0, spent - (now - last) * perSecond / 1000);
        last = now;
        if (spent + amount > most)
            return false;

        spent += amount;
        return true;
    }
}
