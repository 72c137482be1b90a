namespace BrixGame.ScriptHost;

/// <summary>A script method on its way to the client. A converter takes the one of these calls that fits its delegate type.</summary>
/// <remarks>A method of another shape fails when it is called, not when it is converted.</remarks>
public sealed class ScriptCallable(Delegate script)
{
    public Delegate Script => script;

    /// <summary>The script's own delegate behind a converted callback; any other as it is.</summary>
    internal static Delegate Behind(Delegate callback) => (callback.Target as ScriptCallable)?.Script ?? callback;

    public void Run() => ((Action)script)();

    public void Run<T>(T first) => ((Action<T>)script)(first);

    public void Run<T, T2>(T first, T2 second) => ((Action<T, T2>)script)(first, second);

    public void Run<T, T2, T3>(T first, T2 second, T3 third) => ((Action<T, T2, T3>)script)(first, second, third);

    public TResult Ask<T, TResult>(T first) => ((Func<T, TResult>)script)(first);

    public TResult Ask<T, T2, TResult>(T first, T2 second) => ((Func<T, T2, TResult>)script)(first, second);
}
