namespace Peers.Game.Rules;

/// <summary>A visit of another player's dragon to a plot, of which the owner has not taken note yet.</summary>
/// <param name="Item">What is missing, or 0 when the dragon got nothing.</param>
public sealed record Theft(long Thief, int Item);
