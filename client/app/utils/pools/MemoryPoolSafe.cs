/*
 * Keeps a MemoryPool private and forwards each call to it under one lock, so two threads are never
 * inside the pool together.
 */
namespace Utils;

/// <summary>A <see cref="MemoryPool{T}"/> that threads can share.</summary>
public class MemoryPoolSafe<T>(int maxSize)
    where T : class
{
    private readonly Lock sync = new();
    private readonly MemoryPool<T> pool = new(maxSize);

    public int Count
    {
        // Other threads may change the number before the caller acts on it.
        get
        {
            lock (sync)
                return pool.Count;
        }
    }

    public T? Alloc()
    {
        lock (sync)
            return pool.Alloc();
    }

    public void Free(T t)
    {
        lock (sync)
            pool.Free(t);
    }

    public void Dispose()
    {
        lock (sync)
            pool.Dispose();
    }
}
