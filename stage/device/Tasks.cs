using System.Collections.Concurrent;

namespace Stage;

/// <summary>Background work, and the way of its results back to the main thread: they are delivered once a frame, before the behaviours.</summary>
public static class Tasks
{
    private static readonly ConcurrentQueue<Action> done = new();

    /// <summary>Who does the work: the thread pool, or a recorded session between two frames.</summary>
    internal static Action<Func<Task>> Worker { get; set; } = static work => Task.Run(work);

    /// <summary>Starts work beside the frames. It handles its own failures, and posts what came of it.</summary>
    public static void Start(Func<Task> work) => Worker(work);

    /// <inheritdoc cref="Start(Func{Task})"/>
    public static void Start(Action work) => Worker(() =>
    {
        work();
        return Task.CompletedTask;
    });

    /// <summary>May be called from any thread.</summary>
    public static void Post(Action action) => done.Enqueue(action);

    internal static void Deliver()
    {
        for (var left = done.Count; left > 0 && done.TryDequeue(out var action); left--)
        {
            try
            {
                action();
            }
            catch (Exception e)
            {
                Log.Error($"a delivery failed: {e}");
            }
        }
    }

    internal static void Clear() => done.Clear();
}
