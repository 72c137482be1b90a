namespace Peers.Game.Rules;

/// <summary>The letters that a player has got.</summary>
public sealed class Mailbox
{
    /// <summary>The oldest letters without gifts make room for new ones.</summary>
    private const int MostLetters = 60;

    public long LastId { get; set; }
    public List<Letter> Letters { get; init; } = [];

    public void Put(Letter letter)
    {
        letter.Id = ++LastId;
        if (Letters.Count >= MostLetters)
            Letters.Remove(Letters.Find(old => old.IsEmptied || old.Gifts.Count == 0) ?? Letters[0]);
        Letters.Add(letter);
    }
}
