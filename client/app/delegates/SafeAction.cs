/*
 * Wraps a delegate in a struct, once for each number of arguments from none to six, with the same
 * behaviour throughout. Adding and removing go through Handlers, which builds a new list and
 * leaves the old one as it was; the operators wrap that list in a new holder, which += and -=
 * store back into the variable. Raising calls the list in order. NextFrameQueue relies on this: it
 * takes the list out by conversion, empties the holder with Dispose and then runs what it took.
 */
using BrixGame;

namespace Utils;

/// <summary>
/// A callback with any number of listeners, none included. It can be raised without asking whether anybody listens.
/// It is a value: a copy keeps calling the handlers that it had, and <c>+</c> and <c>-</c> give a new holder.
/// </summary>
/// <remarks>A handler stands in the list once: adding it again moves it to the end. What a handler throws reaches the raiser.</remarks>
[ForScripts]
public struct SafeAction
{
    /// <summary>
    /// Null stands for no listeners, so a default holder is ready for use without a constructor
    /// call.
    /// </summary>
    private Action? act;

    private SafeAction(Action? act) => this.act = act;

    public readonly bool IsNull => act is null;

    /// <summary>
    /// Assigning a plain handler replaces the whole list, while += keeps the others. Assigning null
    /// empties the holder.
    /// </summary>
    public static implicit operator SafeAction(Action? handler) => new(handler);

    /// <summary>
    /// Hands out the list itself, or null when there are no listeners. Delegates are immutable, so
    /// later changes to the holder don't reach a list taken this way.
    /// </summary>
    public static implicit operator Action?(SafeAction holder) => holder.act;

    /// <summary>
    /// The handler is removed before it is appended: A, B plus A becomes B, A. A null handler
    /// leaves the list as it is.
    /// </summary>
    public static SafeAction operator +(SafeAction holder, Action? handler) =>
        new(Handlers.With(holder.act, handler));

    /// <summary>
    /// Delegates match by method and target, so naming the same method of the same object again
    /// removes it. An unknown handler changes nothing, and removing the last one gives null, which
    /// makes IsNull true.
    /// </summary>
    public static SafeAction operator -(SafeAction holder, Action? handler) =>
        new(Handlers.Without(holder.act, handler));

    /// <summary>
    /// Handlers that are added or removed during the call take effect at the next raise, because
    /// this one walks the list it started with. If a handler throws, those after it are not called.
    /// </summary>
    public readonly void SafeInvoke() => act?.Invoke();

    /// <summary>
    /// Changes the holder in place, so it must be called on the variable itself; on a copy it would
    /// leave the variable full. The holder can be used again afterwards.
    /// </summary>
    public void Dispose() => act = null;
}

/// <summary>A <see cref="SafeAction"/> whose handlers take one argument.</summary>
[ForScripts]
public struct SafeAction<T>
{
    private Action<T>? act;

    private SafeAction(Action<T>? act) => this.act = act;

    public readonly bool IsNull => act is null;

    public static implicit operator SafeAction<T>(Action<T>? handler) => new(handler);

    public static implicit operator Action<T>?(SafeAction<T> holder) => holder.act;

    /// <summary>
    /// A combined handler is removed only where its parts stand side by side in the same order:
    /// taking A, B out of A, B, C leaves C, but A, C, B stays whole.
    /// </summary>
    public static SafeAction<T> operator +(SafeAction<T> holder, Action<T>? handler) =>
        new(Handlers.With(holder.act, handler));

    public static SafeAction<T> operator -(SafeAction<T> holder, Action<T>? handler) =>
        new(Handlers.Without(holder.act, handler));

    /// <summary>
    /// All handlers get the same argument, so what one changes in a passed object is seen by the
    /// next.
    /// </summary>
    public readonly void SafeInvoke(T arg) => act?.Invoke(arg);

    public void Dispose() => act = null;
}

/// <summary>A <see cref="SafeAction"/> whose handlers take two arguments.</summary>
[ForScripts]
public struct SafeAction<T, T2>
{
    private Action<T, T2>? act;

    private SafeAction(Action<T, T2>? act) => this.act = act;

    public readonly bool IsNull => act is null;

    public static implicit operator SafeAction<T, T2>(Action<T, T2>? handler) => new(handler);

    public static implicit operator Action<T, T2>?(SafeAction<T, T2> holder) => holder.act;

    public static SafeAction<T, T2> operator +(SafeAction<T, T2> holder, Action<T, T2>? handler) =>
        new(Handlers.With(holder.act, handler));

    public static SafeAction<T, T2> operator -(SafeAction<T, T2> holder, Action<T, T2>? handler) =>
        new(Handlers.Without(holder.act, handler));

    public readonly void SafeInvoke(T arg1, T2 arg2) => act?.Invoke(arg1, arg2);

    /// <summary>
    /// Lists already taken out by conversion or copied with the holder keep their handlers.
    /// </summary>
    public void Dispose() => act = null;
}

/// <summary>A <see cref="SafeAction"/> whose handlers take three arguments.</summary>
[ForScripts]
public struct SafeAction<T, T2, T3>
{
    private Action<T, T2, T3>? act;

    private SafeAction(Action<T, T2, T3>? act) => this.act = act;

    public readonly bool IsNull => act is null;

    public static implicit operator SafeAction<T, T2, T3>(Action<T, T2, T3>? handler) => new(handler);

    /// <summary>
    /// Needed to walk the handlers one by one, for instance to catch the exception of each, which
    /// SafeInvoke does not do.
    /// </summary>
    public static implicit operator Action<T, T2, T3>?(SafeAction<T, T2, T3> holder) => holder.act;

    public static SafeAction<T, T2, T3> operator +(SafeAction<T, T2, T3> holder, Action<T, T2, T3>? handler) =>
        new(Handlers.With(holder.act, handler));

    public static SafeAction<T, T2, T3> operator -(SafeAction<T, T2, T3> holder, Action<T, T2, T3>? handler) =>
        new(Handlers.Without(holder.act, handler));

    public readonly void SafeInvoke(T arg1, T2 arg2, T3 arg3) => act?.Invoke(arg1, arg2, arg3);

    public void Dispose() => act = null;
}

/// <summary>A <see cref="SafeAction"/> whose handlers take four arguments.</summary>
[ForScripts]
public struct SafeAction<T, T2, T3, T4>
{
    private Action<T, T2, T3, T4>? act;

    private SafeAction(Action<T, T2, T3, T4>? act) => this.act = act;

    public readonly bool IsNull => act is null;

    public static implicit operator SafeAction<T, T2, T3, T4>(Action<T, T2, T3, T4>? handler) => new(handler);

    public static implicit operator Action<T, T2, T3, T4>?(SafeAction<T, T2, T3, T4> holder) => holder.act;

    /// <summary>
    /// Only the returned holder has the new list; the result must be stored, as += does.
    /// </summary>
    public static SafeAction<T, T2, T3, T4> operator +(SafeAction<T, T2, T3, T4> holder, Action<T, T2, T3, T4>? handler) =>
        new(Handlers.With(holder.act, handler));

    public static SafeAction<T, T2, T3, T4> operator -(SafeAction<T, T2, T3, T4> holder, Action<T, T2, T3, T4>? handler) =>
        new(Handlers.Without(holder.act, handler));

    public readonly void SafeInvoke(T arg1, T2 arg2, T3 arg3, T4 arg4) => act?.Invoke(arg1, arg2, arg3, arg4);

    public void Dispose() => act = null;
}

/// <summary>A <see cref="SafeAction"/> whose handlers take five arguments.</summary>
[ForScripts]
public struct SafeAction<T, T2, T3, T4, T5>
{
    private Action<T, T2, T3, T4, T5>? act;

    private SafeAction(Action<T, T2, T3, T4, T5>? act) => this.act = act;

    public readonly bool IsNull => act is null;

    public static implicit operator SafeAction<T, T2, T3, T4, T5>(Action<T, T2, T3, T4, T5>? handler) => new(handler);

    public static implicit operator Action<T, T2, T3, T4, T5>?(SafeAction<T, T2, T3, T4, T5> holder) => holder.act;

    public static SafeAction<T, T2, T3, T4, T5> operator +(SafeAction<T, T2, T3, T4, T5> holder, Action<T, T2, T3, T4, T5>? handler) =>
        new(Handlers.With(holder.act, handler));

    public static SafeAction<T, T2, T3, T4, T5> operator -(SafeAction<T, T2, T3, T4, T5> holder, Action<T, T2, T3, T4, T5>? handler) =>
        new(Handlers.Without(holder.act, handler));

    /// <summary>
    /// Runs the handlers on the calling thread and returns after the last of them.
    /// </summary>
    public readonly void SafeInvoke(T arg1, T2 arg2, T3 arg3, T4 arg4, T5 arg5) => act?.Invoke(arg1, arg2, arg3, arg4, arg5);

    public void Dispose() => act = null;
}

/// <summary>A <see cref="SafeAction"/> whose handlers take six arguments.</summary>
[ForScripts]
public struct SafeAction<T, T2, T3, T4, T5, T6>
{
    private Action<T, T2, T3, T4, T5, T6>? act;

    private SafeAction(Action<T, T2, T3, T4, T5, T6>? act) => this.act = act;

    public readonly bool IsNull => act is null;

    public static implicit operator SafeAction<T, T2, T3, T4, T5, T6>(Action<T, T2, T3, T4, T5, T6>? handler) => new(handler);

    public static implicit operator Action<T, T2, T3, T4, T5, T6>?(SafeAction<T, T2, T3, T4, T5, T6> holder) => holder.act;

    public static SafeAction<T, T2, T3, T4, T5, T6> operator +(SafeAction<T, T2, T3, T4, T5, T6> holder, Action<T, T2, T3, T4, T5, T6>? handler) =>
        new(Handlers.With(holder.act, handler));

    /// <summary>
    /// Removing from an empty holder gives an empty holder, so a listener may sign off twice.
    /// </summary>
    public static SafeAction<T, T2, T3, T4, T5, T6> operator -(SafeAction<T, T2, T3, T4, T5, T6> holder, Action<T, T2, T3, T4, T5, T6>? handler) =>
        new(Handlers.Without(holder.act, handler));

    public readonly void SafeInvoke(T arg1, T2 arg2, T3 arg3, T4 arg4, T5 arg5, T6 arg6) => act?.Invoke(arg1, arg2, arg3, arg4, arg5, arg6);

    public void Dispose() => act = null;
}
