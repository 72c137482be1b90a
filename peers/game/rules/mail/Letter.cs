using System.Text.Json.Serialization;

namespace Peers.Game.Rules;

/// <summary>A letter of the game to a player.</summary>
/// <param name="Content">The text's row in the table of letters.</param>
public sealed record Letter(int Content, long SentAt, List<Goods> Gifts)
{
    public long Id { get; set; }
    public bool IsRead { get; set; }
    public bool IsEmptied { get; set; }

    /// <summary>Whether the player has yet to take something out. A letter waits for that as long as it takes: the date may have been wrong.</summary>
    [JsonIgnore]
    public bool HasGifts => !IsEmptied && Gifts.Count > 0;
}
