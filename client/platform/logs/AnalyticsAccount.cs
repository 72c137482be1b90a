namespace BrixGame;

/// <summary>The player as the analytics service counts him.</summary>
public sealed class AnalyticsAccount(string id)
{
    public enum Kind
    {
        Anonymous,
        Registered,
    }

    public string Id { get; } = id;

    public Kind Type { get; set; }

    public int Level { get; set; }

    public string GameServer { get; set; } = "";
}
