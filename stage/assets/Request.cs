namespace Stage;

/// <summary>Something that is being fetched. It ends on the main thread; routines can wait for it.</summary>
public sealed class Request<T> : IWaitable where T : class
{
    private Action<Request<T>>? waiting;

    public bool IsDone { get; private set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress => IsDone ? 1 : Measure?.Invoke() ?? 0;

    /// <summary>What came of it; after a failure null, or what stands in for the thing.</summary>
    public T? Result { get; private set; }

    /// <summary>What went wrong; null when all went well. It is in the log already.</summary>
    public string? Error { get; private set; }

    internal Func<float>? Measure { get; set; }

    /// <summary>Calls when it is done: within this call if it is done already.</summary>
    public Request<T> Then(Action<Request<T>> action)
    {
        if (IsDone)
            action(this);
        else
            waiting += action;
        return this;
    }

    internal void Finish(T? result, string? error = null)
    {
        if (IsDone)
            return;
        (IsDone, Result, Error) = (true, result, error);
        foreach (var action in Delegate.EnumerateInvocationList(waiting))
        {
            try
            {
                action(this);
            }
            catch (Exception e)
            {
                Log.Error($"a delivery failed: {e}");
            }
        }
        waiting = null;
    }
}
