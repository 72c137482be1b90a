namespace Peers.Game.Rules;

/// <summary>A letter of the game to a player.</summary>
/// <param name="Content">The text's row in the table of letters.</param>
public sealed record Letter(int Content, long SentAt, List<Goods> Gifts)
{
    public long Id { get; set; }
    public bool IsRead { get; set; }
    public bool IsEmptied { get; set; }
}
