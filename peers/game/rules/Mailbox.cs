namespace Peers.Game.Rules;

/// <summary>The letters that a player has got.</summary>
public sealed class Mailbox
{
    /// <summary>The oldest letters without gifts make room for new ones.</summary>
    private const int MostLetters = 60;

    private const int MostWhispers = 100;

    public long LastId { get; set; }
    public List<Letter> Letters { get; init; } = [];

    /// <summary>What others have written, and what the player has answered.</summary>
    public List<Whisper> Whispers { get; init; } = [];

    public void Put(Letter letter)
    {
        letter.Id = ++LastId;
        if (Letters.Count >= MostLetters)
            Letters.Remove(Letters.Find(old => old.IsEmptied || old.Gifts.Count == 0) ?? Letters[0]);
        Letters.Add(letter);
    }

    public void Put(Whisper whisper)
    {
        if (Whispers.Count >= MostWhispers)
            Whispers.RemoveAt(0);
        Whispers.Add(whisper);
    }
}
