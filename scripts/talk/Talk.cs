using msg;

namespace BrixGame;

/// <summary>What is said in the village, and the one way on which the player's own lines leave.</summary>
public sealed class Talk : BrixModule
{
    /// <summary>Whom a line is for that everybody shall read.</summary>
    public const long Everybody = 0;

    private const int LinesKept = 100;

    private static readonly List<ChatLine> village = [];

    /// <summary>Tells in whose chat something has been said.</summary>
    public static Action<long>? Heard { get; set; }

    public override void Start()
    {
        // What was said before follows every login.
        Server.On<SCInitData>(static _ => village.Clear());
        Server.On<SCChatMsg>(Hear);
    }

    /// <summary>The chat with a player or with everybody, the oldest line first.</summary>
    public static List<ChatLine> LinesWith(long partner) => partner == Everybody ? village : PrivateChats.LinesWith(partner);

    /// <summary>Answers whether the line is on its way. A command is carried out, and heard by nobody.</summary>
    public static bool Say(string text, long to)
    {
        if (Developers.Obeys(text))
            return false;

        if (to == Everybody)
            Server.Send(new CSChatMsg { Channel = EChatChannel.CC_WORLD, Content = text });
        else
            Server.Send(new CSMailChatSend { HumanId = to, Content = text });
        return true;
    }

    private static void Hear(SCChatMsg news)
    {
        village.AddRange((news.InfosList ?? []).Where(static line => line.Channel == EChatChannel.CC_WORLD).Select(ChatLine.Of));
        village.RemoveRange(0, Math.Max(0, village.Count - LinesKept));
        Heard?.Invoke(Everybody);
    }
}
