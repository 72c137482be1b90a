namespace BrixGame;

/// <summary>Log channels that are fetched by name.</summary>
public static class LogType
{
    public const string CONFIG = "Config";
    public const string GUI = "Gui";
}
