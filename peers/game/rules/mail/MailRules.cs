using BrixGame;

namespace Peers.Game.Rules;

/// <summary>Letters of the game, with gifts in some of them.</summary>
public sealed class MailRules(LevelRules levels)
{
    private const long Day = 24 * 60 * 60_000;

    /// <summary>A letter of which the table of letters knows the text and the gifts.</summary>
    public static Letter Write(LetterKind kind, long now) => new((int)kind, now, [.. GiftsOf(ConfMailContent.Get((int)kind)!.AttachmentContent)]);

    /// <summary>Throws away what has lain long enough.</summary>
    public void Tidy(Farm farm, long now)
    {
        if (farm.Mailbox.Letters.Exists(IsOld))
            farm.ChangePage(farm.Mailbox, box => box.Letters.RemoveAll(IsOld));

        bool IsOld(Letter letter) => !letter.HasGifts && ConfMailContent.Get(letter.Content)!.MailTime is > 0 and var days && letter.SentAt + days * Day < now;
    }

    public Refusal Read(Farm farm, long id)
    {
        if (Find(farm, id) is not { } letter)
            return Refusal.Impossible;

        if (!letter.IsRead)
            farm.ChangePage(farm.Mailbox, _ => letter.IsRead = true);
        return Refusal.None;
    }

    /// <summary>Takes the gifts out of a letter. They come even into a full depot.</summary>
    public Refusal Empty(Farm farm, long id)
    {
        if (Find(farm, id) is not { HasGifts: true } letter)
            return Refusal.Impossible;

        farm.ChangePage(farm.Mailbox, _ => (letter.IsRead, letter.IsEmptied) = (true, true));
        foreach (Goods gift in letter.Gifts)
            levels.Reward(farm, gift.Item, gift.Amount);
        return Refusal.None;
    }

    /// <summary>Throws letters away, but none with gifts in it; answers those that are gone.</summary>
    public List<long> Remove(Farm farm, IEnumerable<long> ids)
    {
        HashSet<long> wanted = [.. ids];
        List<long> gone = [.. farm.Mailbox.Letters.Where(letter => wanted.Contains(letter.Id) && !letter.HasGifts).Select(letter => letter.Id)];
        if (gone.Count > 0)
            farm.ChangePage(farm.Mailbox, box => box.Letters.RemoveAll(letter => gone.Contains(letter.Id)));
        return gone;
    }

    private static Letter? Find(Farm farm, long id) => farm.Mailbox.Letters.Find(letter => letter.Id == id);

    private static IEnumerable<Goods> GiftsOf(int[] amounts) => amounts.Chunk(2).Select(gift => new Goods(gift[0], gift[1]));
}
