namespace BrixGame;

/// <summary>The one-shot timers of something that can end before they have run out.</summary>
/// <param name="canPause">Whether they are held with the game.</param>
public sealed class Timeouts(bool canPause)
{
    private readonly List<Action> running = [];

    public void After(float seconds, Action action)
    {
        running.Add(RunOut);
        TimerMod.SetTimeout(RunOut, seconds, loop: false, canPause);

        void RunOut()
        {
            if (running.Remove(RunOut))
                action();
        }
    }

    /// <summary>None of them comes any more, not even one that is due already.</summary>
    public void Cancel()
    {
        running.ForEach(TimerMod.RemoveTimeaction);
        running.Clear();
    }
}
