namespace BrixGame;

/// <summary>One message of a private chat.</summary>
[ForScripts]
[Serializable]
public sealed class ChatContent
{
    public string Content = "";

    /// <summary>The server's time in milliseconds.</summary>
    public long Time;

    /// <summary>Whether the player sent it.</summary>
    public bool Self;
}
