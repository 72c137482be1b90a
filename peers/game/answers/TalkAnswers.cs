/*
 * Carries the world chat and the whispers between two players. Say and AnnounceName pass lines to
 * TellAll, which keeps them in one queue shared by all players and sends them to everybody online;
 * Whisper stores a copy in each partner's mailbox through Keep. ShowAll replays both to a player
 * who arrives later. Texts go through Clean, and the pace at which a player writes is limited by
 * the visitor.
 */
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>What players say: to everybody who is online, or to one other player.</summary>
public sealed class TalkAnswers
{
    private const int LongestText = 200, MostLines = 8, LinesKept = 30;
    /// <summary>
    /// Sent as StrId with the old and new name as parameters, in place of a written Content.
    /// </summary>
    private const int HasNewName = 10416;

    private readonly GameServer server;
    private readonly Queue<DChatInfo> lines = [];

    public TalkAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        requests.On<CSChatMsg>(Say);
        requests.On<CSMailChatSend>(Whisper);
        requests.On<CSMailChatCheck>((visitor, farm, request) => { });
    }

    /// <summary>What was said before the player came.</summary>
    public void ShowAll(Visitor visitor, Farm farm)
    {
        visitor.Tell(new SCChatMsg { InfosList = [.. lines] });
        // Whispers whose partner has no farm any more must be left out here, because Of takes the
        // partner for granted and would fail on null.
        visitor.Tell(new SCMailChatList { InfosList = [.. farm.Mailbox.Whispers.Where(whisper => server.FarmOf(whisper.Other) is not null).Select(Of)] });
    }

    /// <summary>Tells everybody of a new name, so that nobody talks as a stranger whom they know.</summary>
    public void AnnounceName(Visitor visitor, string before, string now)
    {
        // Asks the visitor directly instead of the helper below, so a player who is too fast is
        // not told: the new name stays, just the announcement is dropped.
        if (before != now && visitor.MaySpeak())
            TellAll(new DChatInfo { Channel = EChatChannel.CC_WORLD, Chattime = server.Clock.Now, StrId = HasNewName, ParamsList = [before, now] });
    }

    /// <summary>Whoever writes too fast learns that the line is lost.</summary>
    private static bool MaySpeak(Visitor visitor) => visitor.Granted(visitor.MaySpeak() ? Refusal.None : Refusal.TooFast);

    private void Say(Visitor visitor, Farm farm, CSChatMsg request)
    {
        // The pace is checked last, so a line already dropped for its channel or text brings no
        // notice about speed.
        if (request.Channel != EChatChannel.CC_WORLD || Clean(request.Content) is not { } text || !MaySpeak(visitor))
            return;

        TellAll(new DChatInfo
        {
            Channel = request.Channel,
            Content = text,
            Chattime = server.Clock.Now,
            HumanId = farm.Id,
            HumanName = farm.Player.Name,
            HumanLevel = farm.Player.Level,
            HumanNation = farm.Player.Nation,
            HumanPhoto = farm.Player.Portrait,
            Gender = farm.Player.Gender,
            FacebookUrl = farm.Player.Picture,
        });
    }

    private void TellAll(DChatInfo line)
    {
        lines.Enqueue(line);
        // The line is added first and the oldest then removed: the 31st line pushes out the first,
        // and the queue never stays above 30.
        if (lines.Count > LinesKept)
            lines.Dequeue();
        foreach (Visitor listener in server.Online)
            listener.Tell(new SCChatMsg { InfosList = [line] });
    }

    private void Whisper(Visitor visitor, Farm farm, CSMailChatSend request)
    {
        // Empty or overlong texts, whispers to oneself, unknown players and a recipient who
        // shields himself from the sender all end without a notice; only the pace check, again
        // last, gives one.
        if (Clean(request.Content) is not { } text
            || request.HumanId == farm.Id
            || server.FarmOf(request.HumanId) is not { } other
            || other.Circle.Shielded.Contains(farm.Id)
            || !MaySpeak(visitor))
            return;

        // One copy per partner, each naming the other one, with IsMine telling who wrote it.
        Keep(farm, new Whisper(other.Id, text, server.Clock.Now, IsMine: true));
        Keep(other, new Whisper(farm.Id, text, server.Clock.Now, IsMine: false));
        server.Rules.Friends.Bond(farm, other, BondKind.Chat);
    }

    private void Keep(Farm farm, Whisper whisper)
    {
        farm.ChangePage(farm.Mailbox, box => box.Put(whisper));
        // The mailbox is changed whether or not its owner is online; the message goes out only if
        // he is.
        server.VisitorOf(farm.Id)?.Tell(new SCMailChatInfo { Info = Of(whisper) });
    }

    private DMailChatInfo Of(Whisper whisper)
    {
        // The fields named after the sender describe the partner, even for a whisper the owner
        // wrote himself. IsSendMe is therefore what tells the direction: true on the recipient's
        // copy.
        Player other = server.FarmOf(whisper.Other)!.Player;
        return new DMailChatInfo
        {
            TargetId = whisper.Other,
            SenderName = other.Name,
            SenderPhoto = other.Portrait,
            Gender = other.Gender,
            SenderNation = other.Nation,
            FacebookUrl = other.Picture,
            Content = whisper.Text,
            ChatTime = whisper.SentAt,
            IsSendMe = !whisper.IsMine,
        };
    }

    /// <summary>A text that can stand in others' rich texts, where brackets are markup; null when nothing is left to say.</summary>
    private static string? Clean(string text)
    {
        // Line breaks survive the removal of control characters because the next step counts them.
        string clean = string.Concat(text.Replace('<', '‹').Replace('>', '›').Where(c => c == '\n' || !char.IsControl(c))).Trim();
        clean = string.Join('\n', clean.Split('\n', MostLines).Select(line => line.Replace('\n', ' ')));
        // An overlong text is not cut but rejected: 200 characters pass, 201 give null.
        return clean.Length is > 0 and <= LongestText ? clean : null;
    }
}
