using Utils;

namespace BrixGame.Events;

/// <summary>Start-up configuration.</summary>
public static class Config
{
    public static SafeAction BeforeReload;
    public static SafeAction AfterReload;

    /// <summary>The publisher has reported its service and channel ids, and they are stored.</summary>
    public static SafeAction OnChannnelId;
}
