using msg;

namespace BrixGame;

/// <summary>The player's private chats. The server remembers only the last messages; the rest are kept on this device.</summary>
public sealed class PrivateChats : BrixModule
{
    private const int MessagesKept = 100;

    private static readonly Dictionary<long, ChatLog> logs = [];
    private static ChatIndex index = new();

    private ChatShelf? shelf;
    private bool needsSave;

    /// <summary>Whether the player is in, and what was said before that is still on its way.</summary>
    private bool isListAwaited;

    /// <summary>The chats in which something was said, the latest first.</summary>
    public static List<ChatLog> All => logs.Values.Where(static chat => chat.Contents.Count > 0).OrderByDescending(static chat => chat.Contents[^1].Time).ToList();

    /// <summary>Whether somebody has written what the player has not read.</summary>
    public static bool HasNews => logs.Values.Any(static chat => chat is { UnReadCount: > 0, Contents.Count: > 0 });

    /// <summary>Tells that there may be news, or no more.</summary>
    public static Action? Changed { get; set; }

    public override void Start()
    {
        Events.MailMainProj.SetNeedSave += isNeeded => needsSave = isNeeded;
        Events.MailMainProj.GetNeedSave += () => needsSave;
        Events.Chat.PrivateChat += static partner => With(partner);
        Events.Game.ClearGameData += Close;
        // The host has answered before the game server has let the player in.
        Events.GameNet.OnConnect += static (_, _) => ChatShelf.Recover(PlatformSDK.Instance.Uid);
        Server.On<SCHumanLoginFinished>(_ => isListAwaited = true);
        Server.On<SCMailChatList>(Open);
        Server.On<SCMailChatInfo>(Hear);
    }

    public override void Update()
    {
        if (!needsSave)
            return;

        needsSave = false;
        shelf?.Write(index, logs.Values);
    }

    /// <summary>The chat with a player; a new one if there is none.</summary>
    public static ChatLog With(long partner)
    {
        if (logs.TryGetValue(partner, out var chat))
            return chat;

        index.Ids.Add(partner);
        index.NeedSave = true;
        return logs[partner] = new ChatLog { TargetId = partner };
    }

    /// <summary>The chat with a player, who looks like this now.</summary>
    public static ChatLog With(Speaker partner)
    {
        var chat = With(partner.Id);
        (chat.Name, chat.IconId, chat.FacebookUrl, chat.Country, chat.Gender) = (partner.Name, partner.Portrait, partner.Picture, partner.Nation, partner.Gender);
        chat.NeedSave = true;
        return chat;
    }

    public static List<ChatLine> LinesWith(long partner)
    {
        var chat = With(partner);
        var (self, other) = (Speaker.Self, Speaker.Of(chat));
        return chat.Contents.Select(message => new ChatLine(message.Self ? self : other, message.Content, message.Time)).ToList();
    }

    public static void MarkRead(long partner)
    {
        var chat = With(partner);
        (chat.UnReadCount, chat.NeedSave) = (0, true);
        Changed?.Invoke();
    }

    private static ChatLog ChatOf(DMailChatInfo message) =>
        With(new Speaker(message.TargetId, message.SenderName, message.SenderPhoto, message.FacebookUrl, message.SenderNation, message.Gender));

    private static void Add(ChatLog chat, DMailChatInfo message)
    {
        chat.Contents.Add(new ChatContent { Content = message.Content, Time = message.ChatTime, Self = !message.IsSendMe });
        chat.Contents.RemoveRange(0, Math.Max(0, chat.Contents.Count - MessagesKept));
        chat.UnReadCount += message.IsSendMe ? 1 : 0;
        if (!message.IsSendMe)
            Talk.HasArrived(chat.TargetId, message.Content);
    }

    private void Hear(SCMailChatInfo news)
    {
        // The list will have it too, in its place behind what came while the player was away.
        if (news.Info is not { } message || isListAwaited)
            return;

        var chat = ChatOf(message);
        Add(chat, message);
        Talk.Heard?.Invoke(chat.TargetId);
        Changed?.Invoke();
        if (chat.UnReadCount > 0)
            Tips.Say("ChatWritten", AdvancedText.Escape(chat.Name));
    }

    /// <summary>Takes the player's chats from the shelf, and adds what was said since they were put there.</summary>
    private void Open(SCMailChatList remembered)
    {
        Close();
        isListAwaited = false;
        shelf = new ChatShelf(PlatformSDK.Instance.Uid, PlayerInfo.Instance.HumanId);
        index = shelf.ReadIndex();
        foreach (var partner in index.Ids)
            logs[partner] = shelf.Read(partner);

        foreach (var message in remembered.InfosList ?? [])
        {
            // What is new may be dated earlier than what is known: somebody may have set the servers' date right.
            var chat = ChatOf(message);
            if (!chat.Contents.Exists(known => (known.Time, known.Self, known.Content) == (message.ChatTime, !message.IsSendMe, message.Content)))
                Add(chat, message);
        }

        foreach (var chat in All)
            Talk.Heard?.Invoke(chat.TargetId);
        Changed?.Invoke();
        Talk.HasBeenTold();
    }

    private void Close()
    {
        Update();
        (shelf, index) = (null, new ChatIndex());
        logs.Clear();
    }
}
