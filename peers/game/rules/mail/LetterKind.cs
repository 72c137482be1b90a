namespace Peers.Game.Rules;

/// <summary>The rows of the table of letters that the server sends.</summary>
public enum LetterKind
{
    Welcome = 1,
    ShipRaided = 3,
    ShipHelped = 4,
    ShipSailed = 9,
}
