/*
 * Holds the player's letters as the server sends them and tells listeners through Changed. A full
 * list replaces what is held, new letters are added at the end, and a letter whose gifts were
 * picked up takes the place of its older copy.
 */
using msg;

namespace BrixGame;

/// <summary>The letters that the game has written to the player.</summary>
public sealed class Letters : BrixModule
{
    private static List<DMail> all = [];

    /// <summary>The oldest first.</summary>
    public static IReadOnlyList<DMail> All => all;

    /// <summary>Whether a letter is unread, or has something in it.</summary>
    public static bool HasNews => all.Exists(IsNews);

    public static Action? Changed { get; set; }

    public override void Start()
    {
        Server.On<SCMailList>(static box => Hold(box.MailsList ?? []));
        Server.On<SCMailNewRemind>(static news => Hold(all.Concat(news.MailList ?? []).ToList()));
        // If the answer carries no letter, no id matches and the list keeps its letters.
        Server.On<SCMailPickupItem>(static answer => Hold(all.Select(letter => letter.Id == answer.Mail?.Id ? answer.Mail : letter).ToList()));
    }

    /// <summary>
    /// The configured text comes first, and the letter's own is used only where there is none.
    /// </summary>
    public static string HeadlineOf(DMail letter) => ConfMailContent.Get(letter.MailSn)?.MailHeadline ?? letter.Title;

    public static string TextOf(DMail letter) => ConfMailContent.Get(letter.MailSn)?.MailContent ?? letter.Detail;

    public static string StampOf(DMail letter) => ConfMail.Get(letter.SendSn)?.SendIcon ?? "icon-mail.png";

    public static bool HasGifts(DMail letter) => !letter.Pickup && letter.ItemList is { Count: > 0 };

    public static bool IsNews(DMail letter) => !letter.Read || HasGifts(letter);

    public static void Read(DMail letter)
    {
        if (letter.Read)
            return;

        // Set before Changed is raised, so that listeners asking HasNews already find it read,
        // without waiting for the server.
        letter.Read = true;
        Server.Send(new CSMailRead { Id = letter.Id });
        Changed?.Invoke();
    }

    private static void Hold(List<DMail> letters)
    {
        all = letters;
        Changed?.Invoke();
    }
}
