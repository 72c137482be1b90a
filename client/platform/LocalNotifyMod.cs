namespace BrixGame;

/// <summary>The reminders that the device shows while the game is closed.</summary>
public sealed class LocalNotifyMod : BrixModule
{
    public static void ClearNotify() => AndroidAgent.ClearNotification();

    /// <summary>This edition plans no reminders.</summary>
    public static void StartNotify()
    {
    }
}
