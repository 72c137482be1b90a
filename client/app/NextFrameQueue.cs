using System.Collections.Concurrent;
using BrixGame.ScriptHost;
using Utils;

namespace BrixGame;

/// <summary>
/// Runs what waits on <see cref="Events.Common.NextFrameExecute"/>, once a frame and before any module.
/// The main thread posts to the hook itself; other threads post here.
/// </summary>
public static class NextFrameQueue
{
    private static readonly ConcurrentQueue<Action> inbox = new();

    /// <summary>Runs the handler on the main thread in the next frame. May be called from any thread.</summary>
    public static void PostFromWorker(Action handler) => inbox.Enqueue(handler);

    /// <summary>Runs the waiting handlers in posting order. What they post waits for the next frame.</summary>
    public static void Run()
    {
        while (inbox.TryDequeue(out var handler))
            Events.Common.NextFrameExecute += handler;

        Action? batch = Events.Common.NextFrameExecute;
        Events.Common.NextFrameExecute.Dispose();

        foreach (var handler in Delegate.EnumerateInvocationList(batch))
        {
            try
            {
                handler();
            }
            catch (Exception e)
            {
                D.error("A next-frame handler failed, {0}: {1}", ScriptNames.OfHandler(handler), e);
            }
        }
    }
}
