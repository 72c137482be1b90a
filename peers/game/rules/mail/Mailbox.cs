namespace Peers.Game.Rules;

/// <summary>The letters that a player has got.</summary>
public sealed class Mailbox
{
    /// <summary>The oldest letters without gifts make room for new ones.</summary>
    private const int MostLetters = 60;

    /// <summary>All of them travel in one message, so even the longest must fit.</summary>
    private const int MostWhispers = 50;

    public long LastId { get; set; }
    public List<Letter> Letters { get; init; } = [];

    /// <summary>What others have written, and what the player has answered.</summary>
    public List<Whisper> Whispers { get; init; } = [];

    public void Put(Letter letter)
    {
        letter.Id = ++LastId;
        if (Letters.Count >= MostLetters)
            Letters.Remove(Letters.Find(old => !old.HasGifts) ?? Letters[0]);
        Letters.Add(letter);
    }

    public void Put(Whisper whisper)
    {
        Whispers.Add(whisper);
        Whispers.RemoveRange(0, Math.Max(0, Whispers.Count - MostWhispers));
    }
}
