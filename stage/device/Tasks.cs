using System.Collections.Concurrent;

namespace Stage;

/// <summary>Brings results of background work back to the main thread: delivered once a frame, before the behaviours.</summary>
public static class Tasks
{
    private static readonly ConcurrentQueue<Action> done = new();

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
