namespace BrixGame;

/// <summary>The notifications that the game has planned. A desktop shows them in the game's window, for as long as that is open.</summary>
internal sealed class Reminders
{
    private readonly List<Action> planned = [];

    /// <param name="repeatSeconds">0 for a notification that comes once.</param>
    public void Add(string title, string message, int seconds, int repeatSeconds)
    {
        Action? show = null;
        show = () =>
        {
            if (!planned.Remove(show!))
                return;

            Events.UITips.ShowTextTipsinCenter.SafeInvoke($"{title}: {message}");
            if (repeatSeconds > 0)
                Add(title, message, repeatSeconds, repeatSeconds);
        };
        planned.Add(show);
        TimerMod.SetTimeout(show, Math.Max(0, seconds), loop: false, canPause: false);
    }

    public void Clear()
    {
        planned.ForEach(TimerMod.RemoveTimeaction);
        planned.Clear();
    }
}
