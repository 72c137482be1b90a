using BrixGame;

namespace Peers.Game.Rules;

/// <summary>A tree or rock that stands on every new farm, or a piece of land that is still closed there.</summary>
/// <param name="Index">The number by which the client knows it.</param>
/// <param name="X">The left corner of what it covers.</param>
public sealed record Obstacle(int Index, int X, int Y, ConfUnLock Kind, IReadOnlyList<(int X, int Y)> Cells);
