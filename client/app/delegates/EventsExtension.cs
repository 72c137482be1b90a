/*
 * Lets a caller raise a delegate without a null check: as extension methods are static calls, a
 * null receiver is passed in like any argument. The action forms then do nothing, and the function
 * forms return the default of their result type. The arguments are evaluated by the caller in
 * either case.
 */
namespace Utils;

/// <summary>Raises plain handler values that may be empty, as <see cref="SafeAction"/> does.</summary>
public static class EventsExtension
{
    public static void SafeInvoke(this Action? evt) => evt?.Invoke();

    public static void SafeInvoke<T>(this Action<T>? evt, T arg) => evt?.Invoke(arg);

    public static void SafeInvoke<T, T2>(this Action<T, T2>? evt, T arg1, T2 arg2) => evt?.Invoke(arg1, arg2);

    public static void SafeInvoke<T, T2, T3>(this Action<T, T2, T3>? evt, T arg1, T2 arg2, T3 arg3) => evt?.Invoke(arg1, arg2, arg3);

    public static void SafeInvoke<T, T2, T3, T4>(this Action<T, T2, T3, T4>? evt, T arg1, T2 arg2, T3 arg3, T4 arg4) => evt?.Invoke(arg1, arg2, arg3, arg4);

    public static void SafeInvoke<T, T2, T3, T4, T5>(this Action<T, T2, T3, T4, T5>? evt, T arg1, T2 arg2, T3 arg3, T4 arg4, T5 arg5) =>
        evt?.Invoke(arg1, arg2, arg3, arg4, arg5);

    public static void SafeInvoke<T, T2, T3, T4, T5, T6>(
        this Action<T, T2, T3, T4, T5, T6>? evt, T arg1, T2 arg2, T3 arg3, T4 arg4, T5 arg5, T6 arg6) =>
        evt?.Invoke(arg1, arg2, arg3, arg4, arg5, arg6);

    /// <summary>
    /// For a value type the default is not null: an empty Func of int answers 0, the same as a
    /// provider that returns 0. With several functions combined, all run and the last result is
    /// returned.
    /// </summary>
    public static T? SafeInvoke<T>(this Func<T>? evt) => evt is null ? default : evt.Invoke();

    public static T2? SafeInvoke<T, T2>(this Func<T, T2>? evt, T arg) => evt is null ? default : evt.Invoke(arg);

    public static T3? SafeInvoke<T, T2, T3>(this Func<T, T2, T3>? evt, T arg1, T2 arg2) => evt is null ? default : evt.Invoke(arg1, arg2);

    public static T4? SafeInvoke<T, T2, T3, T4>(this Func<T, T2, T3, T4>? evt, T arg1, T2 arg2, T3 arg3) => evt is null ? default : evt.Invoke(arg1, arg2, arg3);

    public static T5? SafeInvoke<T, T2, T3, T4, T5>(this Func<T, T2, T3, T4, T5>? evt, T arg1, T2 arg2, T3 arg3, T4 arg4) =>
        evt is null ? default : evt.Invoke(arg1, arg2, arg3, arg4);
}
