using msg;

namespace BrixGame;

/// <summary>What is said in the village, and the one way on which the player's own lines leave. None is lost with a broken connection.</summary>
public sealed class Talk : BrixModule
{
    /// <summary>Whom a line is for that everybody shall read.</summary>
    public const long Everybody = 0;

    private const int LinesKept = 100;

    /// <summary>Seconds after which a line that did not come back was refused. A broken connection has been noticed by then.</summary>
    private const float Patience = 20;

    private static readonly List<ChatLine> village = [];

    /// <summary>What the player has said, until he hears it himself.</summary>
    private static readonly List<(long To, string Text, float SaidAt)> unheard = [];

    /// <summary>The server's time of the last line in the village that was the player's: every login brings it once more.</summary>
    private static long heardUntil;

    /// <summary>When the player last came in, and whether he has been told since what was said before.</summary>
    private static float cameAt;
    private static bool isTold;

    /// <summary>What has been written in a chat, or has come back there, and is not sent yet.</summary>
    public static Dictionary<long, string> Drafts { get; } = [];

    /// <summary>Tells in whose chat something has been said, or is to be said again.</summary>
    public static Action<long>? Heard { get; set; }

    public override void Start()
    {
        // What was said before follows every login.
        Server.On<SCInitData>(static _ => village.Clear());
        Server.On<SCChatMsg>(Hear);
        Events.Net.OnClose += static _ => LoseTouch();
        Server.On<SCHumanLoginFinished>(static _ =>
        {
            LoseTouch();
            cameAt = TimeUtil.RealtimeSinceStartup;
        });
        Events.Game.ClearGameData += Forget;
    }

    /// <summary>The chat with a player or with everybody, the oldest line first.</summary>
    public static List<ChatLine> LinesWith(long partner) => partner == Everybody ? village : PrivateChats.LinesWith(partner);

    /// <summary>Says a line. A command is carried out, and heard by nobody.</summary>
    public static void Say(string text, long to)
    {
        if (Developers.Obeys(text))
            return;

        unheard.Add((to, text, TimeUtil.RealtimeSinceStartup));
        if (to == Everybody)
            Server.Send(new CSChatMsg { Channel = EChatChannel.CC_WORLD, Content = text });
        else
            Server.Send(new CSMailChatSend { HumanId = to, Content = text });
    }

    /// <summary>The player has heard a line of his own.</summary>
    public static void HasArrived(long to, string text)
    {
        if (unheard.FindIndex(line => line.To == to && Essence(line.Text) == Essence(text)) is >= 0 and var said)
            unheard.RemoveAt(said);
    }

    /// <summary>The player has been told all that was said before he came: what he misses there has been lost.</summary>
    public static void HasBeenTold()
    {
        isTold = true;
        foreach (var partner in unheard.Where(IsLost).Select(static line => line.To).Distinct().ToList())
            Heard?.Invoke(partner);
    }

    /// <summary>Takes a lost line, to be said again; none if there is none, or it is longer than that.</summary>
    public static string? TakeBack(long partner, int longest)
    {
        var lost = unheard.FindIndex(line => line.To == partner && IsLost(line));
        if (lost < 0 || unheard[lost].Text.Length > longest)
            return null;

        var text = unheard[lost].Text;
        unheard.RemoveAt(lost);
        return text;
    }

    private static bool IsLost((long To, string Text, float SaidAt) line) => isTold && line.SaidAt <= cameAt;

    private static void LoseTouch()
    {
        if (isTold)
            unheard.RemoveAll(static line => !IsLost(line) && line.SaidAt + Patience < TimeUtil.RealtimeSinceStartup);
        isTold = false;
    }

    /// <summary>What is left of a line whatever the server has made of its blanks and brackets.</summary>
    private static string Essence(string text) =>
        string.Concat(text.Replace('<', '‹').Replace('>', '›').Where(static letter => !char.IsWhiteSpace(letter) && !char.IsControl(letter)));

    private static void Hear(SCChatMsg news)
    {
        var known = heardUntil;
        foreach (var line in (news.InfosList ?? []).Where(static line => line.Channel == EChatChannel.CC_WORLD).Select(ChatLine.Of))
        {
            village.Add(line);
            if (line.Speaker.Id != PlayerInfo.Instance.HumanId || !isTold && line.Time <= known)
                continue;

            heardUntil = line.Time;
            HasArrived(Everybody, line.Text);
        }

        village.RemoveRange(0, Math.Max(0, village.Count - LinesKept));
        Heard?.Invoke(Everybody);
    }

    /// <summary>The next player at this device has said nothing yet.</summary>
    private static void Forget()
    {
        unheard.Clear();
        Drafts.Clear();
        (heardUntil, isTold) = (0, false);
    }
}
