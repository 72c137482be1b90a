using System.Collections.Concurrent;

namespace Tests.Playing;

/// <summary>
/// The game's background work in a play: loads, downloads and logins are done between two frames, in the order in which they
/// were started, or take some frames as on a slow machine. No request loses its patience because the machine is busy, only
/// because its answer has stalled.
/// </summary>
internal sealed class Errands : TimeProvider
{
    private readonly ConcurrentQueue<Func<Task>> started = new();
    private readonly PriorityQueue<Func<Task>, (long Due, long Number)> underWay = new();
    private Random dice = new(0);
    private volatile Action? losePatience;
    private long frame, number;

    /// <summary>The most frames that a piece of work takes: each takes its own time, so that one may overtake another.</summary>
    public int MostFrames
    {
        get;
        set => (field, dice) = (value, new Random(value));
    }

    public void Add(Func<Task> errand) => started.Enqueue(errand);

    /// <summary>Ends what is due after this frame.</summary>
    public void Finish()
    {
        frame++;
        Take();
        while (underWay.TryPeek(out var errand, out var turn) && turn.Due <= frame)
        {
            underWay.Dequeue();
            errand().Wait();
            Take();
        }

        void Take()
        {
            while (started.TryDequeue(out var errand))
                underWay.Enqueue(errand, (frame + dice.Next(MostFrames + 1), number++));
        }
    }

    /// <summary>Nothing more will come for the request that is under way: it need not wait to learn that.</summary>
    public void Stall() => losePatience?.Invoke();

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        losePatience = () => callback(state);
        return base.CreateTimer(static _ => { }, null, dueTime, period);
    }
}
