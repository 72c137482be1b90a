namespace Peers.Game.Rules;

/// <summary>What brings two players closer. The numbers are those of the table of relations.</summary>
public enum BondKind
{
    Chat = 1,
    Help = 2,
    Trade = 3,
}
