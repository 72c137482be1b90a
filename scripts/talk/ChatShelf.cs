/*
 * Keeps the private chats of one player in the key-value store of an account. ReadIndex gives the
 * ids of the partners, Read rebuilds the chat with one of them, and Write stores the index and the
 * chats marked NeedSave, clears their marks and then saves the store once. Reading and writing
 * share the same keys and message format, so a change to one needs the same change in the other.
 */
using System.Globalization;

namespace BrixGame;

/// <summary>Where a player's private chats lie between two starts of the game: in the store of the account, an entry for each value.</summary>
internal sealed class ChatShelf(string account, long player)
{
    private const string Own = "own", Heard = "heard";

    private readonly GamePrefs store = GamePrefs.GetInstance(account);

    /// <summary>
    /// For player 7 the index lies under chats/7, and the chat with partner 42 under keys such as
    /// chats/7/42/name and chats/7/42/0.
    /// </summary>
    private string IndexKey => $"chats/{player}";

    /// <summary>Asks the cloud for the store of an account, unless this device has it.</summary>
    public static void Recover(string account)
    {
        if (GamePrefs.GetInstance(account) is { IsLost: true } lost)
            lost.ReadFromCloud();
    }

    /// <summary>
    /// Whatever is not a number becomes 0 and is dropped with the other ids that are not positive,
    /// so "12 x 34" gives 12 and 34.
    /// </summary>
    public ChatIndex ReadIndex() => new() { Ids = store.GetValue(IndexKey).Split(' ').Select(NumberIn).Where(static partner => partner > 0).ToList() };

    public ChatLog Read(long partner)
    {
        var key = KeyOf(partner);
        var chat = new ChatLog
        {
            TargetId = partner,
            Name = store.GetValue(key + "name"),
            FacebookUrl = store.GetValue(key + "picture"),
            IconId = store.GetInt(key + "portrait", 1),
            Country = store.GetInt(key + "nation", 0),
            Gender = store.GetInt(key + "gender", 0),
            UnReadCount = store.GetInt(key + "unread", 0),
        };
        // The limit of three parts keeps the spaces of the message: "1700 own see you" gives 1700,
        // own and "see you". The first entry with fewer parts ends the chat, so messages must be
        // numbered from 0 without a gap.
        for (var i = 0; store.GetValue($"{key}{i}").Split(' ', 3) is [var time, var way, var text]; i++)
            chat.Contents.Add(new ChatContent { Time = NumberIn(time), Self = way == Own, Content = text });
        return chat;
    }

    /// <summary>Saves what has changed.</summary>
    public void Write(ChatIndex index, IEnumerable<ChatLog> chats)
    {
        if (index.NeedSave)
            store.SetString(IndexKey, string.Join(" ", index.Ids));
        index.NeedSave = false;
        foreach (var chat in chats.Where(static chat => chat.NeedSave))
            Write(chat);
        store.Save();
    }

    private static long NumberIn(string text) => long.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    private string KeyOf(long partner) => $"{IndexKey}/{partner}/";

    private void Write(ChatLog chat)
    {
        var key = KeyOf(chat.TargetId);
        store.SetString(key + "name", chat.Name);
        store.SetString(key + "picture", chat.FacebookUrl);
        store.SetInt(key + "portrait", chat.IconId);
        store.SetInt(key + "nation", chat.Country);
        store.SetInt(key + "gender", chat.Gender);
        store.SetInt(key + "unread", chat.UnReadCount);
        for (var i = 0; i < chat.Contents.Count; i++)
        {
            var message = chat.Contents[i];
            store.SetString($"{key}{i}", $"{message.Time} {(message.Self ? Own : Heard)} {message.Content}");
        }

        chat.NeedSave = false;
    }
}
