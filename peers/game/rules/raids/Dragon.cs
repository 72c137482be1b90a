namespace Peers.Game.Rules;

/// <summary>A player's dragon and those of others.</summary>
public sealed class Dragon
{
    /// <summary>The last day on which the dragon flew, and how often it did.</summary>
    public long Day { get; set; }
    public int Flights { get; set; }

    /// <summary>Whose dragons have come how often.</summary>
    public Dictionary<long, int> Thieves { get; init; } = [];
}
