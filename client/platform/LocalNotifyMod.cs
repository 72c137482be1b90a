namespace BrixGame;

/// <summary>The reminders that the device shows while the game is closed.</summary>
public sealed class LocalNotifyMod : BrixModule
{
    /// <param name="due">The local time.</param>
    /// <param name="repeatSeconds">0 for a reminder that comes once.</param>
    [ForScripts]
    public static void NotificationMessage(string message, DateTime due, int repeatSeconds) =>
        AndroidAgent.AddNotification("Orbelune", message, (int)(due - Stage.Time.Calendar.GetLocalNow().DateTime).TotalSeconds, repeatSeconds, sound: true, vibrate: false);

    public static void ClearNotify() => AndroidAgent.ClearNotification();

    /// <summary>This edition plans no reminders.</summary>
    public static void StartNotify()
    {
    }
}
