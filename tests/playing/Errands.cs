using System.Collections.Concurrent;

namespace Tests.Playing;

/// <summary>
/// The game's background work in a play: loads, downloads and logins are done between two frames, in the order in which they
/// were started. No request loses its patience because the machine is busy, only because its answer has stalled.
/// </summary>
internal sealed class Errands : TimeProvider
{
    private readonly ConcurrentQueue<Func<Task>> waiting = new();
    private volatile Action? losePatience;

    public void Add(Func<Task> errand) => waiting.Enqueue(errand);

    public void Finish()
    {
        while (waiting.TryDequeue(out var errand))
            errand().Wait();
    }

    /// <summary>Nothing more will come for the request that is under way: it need not wait to learn that.</summary>
    public void Stall() => losePatience?.Invoke();

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        losePatience = () => callback(state);
        return base.CreateTimer(static _ => { }, null, dueTime, period);
    }
}
