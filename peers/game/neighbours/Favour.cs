using Peers.Game.Rules;

namespace Peers.Game.Neighbours;

/// <summary>What a neighbour has done for a player: looked after a tree, filled a box, or else guarded the ship.</summary>
public readonly record struct Favour(Farm Helper, Building? Tree, Crate? Crate);
