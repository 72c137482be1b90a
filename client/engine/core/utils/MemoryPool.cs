namespace BrixEngine.Implement;

/// <summary>Idle objects for reuse, up to a limit; the one that has been idle longest comes first.</summary>
public class MemoryPool<T>(int maxSize)
    where T : class
{
    private readonly Queue<T> _objs = new();

    public int Count => _objs.Count;

    /// <summary>An idle object, or none: then the caller makes a new one.</summary>
    public T? Alloc() => _objs.TryDequeue(out var idle) ? idle : null;

    /// <summary>Keeps the object and answers true; a full pool answers false, and the caller destroys the object.</summary>
    public bool Free(T t)
    {
        if (_objs.Count >= maxSize)
            return false;

        _objs.Enqueue(t);
        return true;
    }

    /// <summary>Forgets the idle objects.</summary>
    public void Dispose() => _objs.Clear();
}
