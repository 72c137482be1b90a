namespace Peers.Game.Rules;

/// <summary>Items that are no goods but numbers of the player.</summary>
public static class Money
{
    public const int Coins = 1;
    public const int Diamonds = 2;
    public const int Experience = 3;
}
