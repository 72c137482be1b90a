/*
 * Wraps a function delegate in a struct, for providers that take from none to four arguments, and
 * keeps its list through Handlers as SafeAction does. Asking calls the providers in order and
 * returns the result of the last, so the order of adding decides who answers. Without a provider
 * the caller gets the default of the result type, and IsNull tells that case from a real answer.
 */
using BrixGame;

namespace Utils;

/// <summary>
/// A value that another part of the game serves. With no provider the answer is the type's default; with several, all are called and the last one answers.
/// </summary>
/// <remarks>The last type argument is the result. For the rest it behaves as <see cref="SafeAction"/> does.</remarks>
[ForScripts]
public struct SafeFunc<T>
{
    private Func<T>? act;

    private SafeFunc(Func<T>? act) => this.act = act;

    public readonly bool IsNull => act is null;

    /// <summary>
    /// Assigning makes this the only provider, and its answer the one that counts; += adds it
    /// behind the others.
    /// </summary>
    public static implicit operator SafeFunc<T>(Func<T>? provider) => new(provider);

    public static implicit operator Func<T>?(SafeFunc<T> holder) => holder.act;

    /// <summary>
    /// Adding a provider again makes it the one that answers. If A returns 1 and B returns 2, the
    /// list A, B answers 2; after adding A once more it is B, A and answers 1.
    /// </summary>
    public static SafeFunc<T> operator +(SafeFunc<T> holder, Func<T>? provider) =>
        new(Handlers.With(holder.act, provider));

    /// <summary>
    /// Taking away the last provider lets the one before it answer again.
    /// </summary>
    public static SafeFunc<T> operator -(SafeFunc<T> holder, Func<T>? provider) =>
        new(Handlers.Without(holder.act, provider));

    /// <summary>
    /// The results of earlier providers are dropped, but their side effects happen. The default is
    /// null for classes, 0 for numbers and false for bool, even though the return type is written
    /// with a question mark.
    /// </summary>
    public readonly T? SafeInvoke() => act is null ? default : act.Invoke();

    public void Dispose() => act = null;
}

/// <summary>A <see cref="SafeFunc{T}"/> whose providers take one argument.</summary>
[ForScripts]
public struct SafeFunc<T, T2>
{
    private Func<T, T2>? act;

    private SafeFunc(Func<T, T2>? act) => this.act = act;

    public readonly bool IsNull => act is null;

    public static implicit operator SafeFunc<T, T2>(Func<T, T2>? provider) => new(provider);

    public static implicit operator Func<T, T2>?(SafeFunc<T, T2> holder) => holder.act;

    public static SafeFunc<T, T2> operator +(SafeFunc<T, T2> holder, Func<T, T2>? provider) =>
        new(Handlers.With(holder.act, provider));

    public static SafeFunc<T, T2> operator -(SafeFunc<T, T2> holder, Func<T, T2>? provider) =>
        new(Handlers.Without(holder.act, provider));

    /// <summary>
    /// T is the argument and T2 the answer. If a provider throws, the later ones are not asked and
    /// the caller gets the exception instead of a value.
    /// </summary>
    public readonly T2? SafeInvoke(T arg) => act is null ? default : act.Invoke(arg);

    public void Dispose() => act = null;
}

/// <summary>A <see cref="SafeFunc{T}"/> whose providers take two arguments.</summary>
[ForScripts]
public struct SafeFunc<T, T2, T3>
{
    private Func<T, T2, T3>? act;

    private SafeFunc(Func<T, T2, T3>? act) => this.act = act;

    public readonly bool IsNull => act is null;

    public static implicit operator SafeFunc<T, T2, T3>(Func<T, T2, T3>? provider) => new(provider);

    /// <summary>
    /// Calling the converted delegate directly needs a null check, which SafeInvoke does for the
    /// caller.
    /// </summary>
    public static implicit operator Func<T, T2, T3>?(SafeFunc<T, T2, T3> holder) => holder.act;

    public static SafeFunc<T, T2, T3> operator +(SafeFunc<T, T2, T3> holder, Func<T, T2, T3>? provider) =>
        new(Handlers.With(holder.act, provider));

    public static SafeFunc<T, T2, T3> operator -(SafeFunc<T, T2, T3> holder, Func<T, T2, T3>? provider) =>
        new(Handlers.Without(holder.act, provider));

    public readonly T3? SafeInvoke(T arg1, T2 arg2) => act is null ? default : act.Invoke(arg1, arg2);

    public void Dispose() => act = null;
}

/// <summary>A <see cref="SafeFunc{T}"/> whose providers take three arguments.</summary>
[ForScripts]
public struct SafeFunc<T, T2, T3, T4>
{
    private Func<T, T2, T3, T4>? act;

    private SafeFunc(Func<T, T2, T3, T4>? act) => this.act = act;

    public readonly bool IsNull => act is null;

    public static implicit operator SafeFunc<T, T2, T3, T4>(Func<T, T2, T3, T4>? provider) => new(provider);

    public static implicit operator Func<T, T2, T3, T4>?(SafeFunc<T, T2, T3, T4> holder) => holder.act;

    public static SafeFunc<T, T2, T3, T4> operator +(SafeFunc<T, T2, T3, T4> holder, Func<T, T2, T3, T4>? provider) =>
        new(Handlers.With(holder.act, provider));

    public static SafeFunc<T, T2, T3, T4> operator -(SafeFunc<T, T2, T3, T4> holder, Func<T, T2, T3, T4>? provider) =>
        new(Handlers.Without(holder.act, provider));

    /// <summary>
    /// Each provider gets the caller's arguments, not the result of the provider before it.
    /// </summary>
    public readonly T4? SafeInvoke(T arg1, T2 arg2, T3 arg3) => act is null ? default : act.Invoke(arg1, arg2, arg3);

    public void Dispose() => act = null;
}

/// <summary>A <see cref="SafeFunc{T}"/> whose providers take four arguments.</summary>
[ForScripts]
public struct SafeFunc<T, T2, T3, T4, T5>
{
    private Func<T, T2, T3, T4, T5>? act;

    private SafeFunc(Func<T, T2, T3, T4, T5>? act) => this.act = act;

    public readonly bool IsNull => act is null;

    public static implicit operator SafeFunc<T, T2, T3, T4, T5>(Func<T, T2, T3, T4, T5>? provider) => new(provider);

    public static implicit operator Func<T, T2, T3, T4, T5>?(SafeFunc<T, T2, T3, T4, T5> holder) => holder.act;

    public static SafeFunc<T, T2, T3, T4, T5> operator +(SafeFunc<T, T2, T3, T4, T5> holder, Func<T, T2, T3, T4, T5>? provider) =>
        new(Handlers.With(holder.act, provider));

    public static SafeFunc<T, T2, T3, T4, T5> operator -(SafeFunc<T, T2, T3, T4, T5> holder, Func<T, T2, T3, T4, T5>? provider) =>
        new(Handlers.Without(holder.act, provider));

    public readonly T5? SafeInvoke(T arg1, T2 arg2, T3 arg3, T4 arg4) => act is null ? default : act.Invoke(arg1, arg2, arg3, arg4);

    /// <summary>
    /// From here on SafeInvoke answers with the default until a provider is added again.
    /// </summary>
    public void Dispose() => act = null;
}
