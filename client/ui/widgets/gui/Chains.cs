/*
 * Runs the handler chains of EventTriggerListener and DragEventTriggerListener, with one overload
 * for each delegate type they raise. The listeners pass in their delegate field and the object
 * stored by their Get; until Get has run, that object is null and no handler is called. Each
 * overload walks the chain itself, because invoking a combined delegate would stop at the first
 * exception.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Calls the handlers of a UI object's event in the order in which they were added. One that fails is logged, and the others still run.</summary>
internal static class Chains
{
    public static void Call(EventTriggerListener.VoidDelegate? chain, SceneObject? go)
    {
        if (go is null)
            return;
        // A null chain yields nothing. Delegates are immutable, so a handler that adds or clears
        // handlers affects the next event, not this walk.
        foreach (var handler in Delegate.EnumerateInvocationList(chain))
        {
            try
            {
                handler(go);
            }
            catch (Exception e)
            {
                Report(go, e);
            }
        }
    }

    public static void Call(EventTriggerListener.VectorDelegate? chain, SceneObject? go, Vector2 position)
    {
        if (go is null)
            return;
        foreach (var handler in Delegate.EnumerateInvocationList(chain))
        {
            try
            {
                handler(go, position);
            }
            catch (Exception e)
            {
                Report(go, e);
            }
        }
    }

    public static void Call(EventTriggerListener.Vector2Delegate? chain, SceneObject? go, Vector2 delta, Vector2 position)
    {
        if (go is null)
            return;
        foreach (var handler in Delegate.EnumerateInvocationList(chain))
        {
            try
            {
                // Delta comes before position; both are Vector2, so swapping them would still
                // compile.
                handler(go, delta, position);
            }
            catch (Exception e)
            {
                Report(go, e);
            }
        }
    }

    public static void Call(EventTriggerListener.PointerEvent2Delegate? chain, SceneObject? go, PointerEvent pointer)
    {
        if (go is null)
            return;
        foreach (var handler in Delegate.EnumerateInvocationList(chain))
        {
            try
            {
                handler(go, pointer);
            }
            catch (Exception e)
            {
                Report(go, e);
            }
        }
    }

    /// <summary>
    /// Logs the whole exception with its stack, since the path tells only the object, not the
    /// handler.
    /// </summary>
    private static void Report(SceneObject go, Exception e) => Log.Error($"{go.Path}: {e}");
}
