namespace Peers.Game.Rules;

/// <summary>Somebody who guards a ship with a frigate.</summary>
/// <param name="Slot">The frigate, from 1 to 3.</param>
public sealed record Guard(int Slot, long Player)
{
    public bool IsThanked { get; init; }
}
