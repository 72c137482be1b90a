namespace BrixGame;

/// <summary>The player as the analytics service counts him.</summary>
public sealed class AnalyticsAccount(string id)
{
    public string Id { get; } = id;

    public string GameServer { get; set; } = "";
}
