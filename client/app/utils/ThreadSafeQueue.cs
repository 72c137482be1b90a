/*
 * Guards a plain queue with one private lock, taken anew for each operation, so a single call is
 * atomic but a sequence of calls is not.
 */
using System.Diagnostics.CodeAnalysis;

namespace Utils;

/// <summary>A queue between threads.</summary>
public class ThreadSafeQueue<T>
{
    private readonly Lock syncLock = new();
    private readonly Queue<T> queue = new();

    /// <summary>
    /// Can be outdated once the lock is released, so a consumer should go by the answer of Dequeue
    /// instead.
    /// </summary>
    public int Count
    {
        get
        {
            lock (syncLock)
                return queue.Count;
        }
    }

    public static ThreadSafeQueue<T> InitFromArray(IEnumerable<T>? initValues)
    {
        var filled = new ThreadSafeQueue<T>();
        // Null gives an empty queue.
        foreach (var value in initValues ?? [])
            filled.Enqueue(value);

        return filled;
    }

    /// <summary>The oldest item, left in place.</summary>
    public T Peek()
    {
        // Throws InvalidOperationException when the queue is empty, unlike Dequeue.
        lock (syncLock)
            return queue.Peek();
    }

    public void Enqueue(T obj)
    {
        lock (syncLock)
            queue.Enqueue(obj);
    }

    /// <summary>Takes the oldest item out; answers false when there is none.</summary>
    public bool Dequeue([MaybeNullWhen(false)] out T t)
    {
        lock (syncLock)
            return queue.TryDequeue(out t);
    }

    public void Clear()
    {
        lock (syncLock)
            queue.Clear();
    }

    public T[] CopyToArray()
    {
        // Copied under the lock, oldest first; later changes to the queue don't reach the array.
        lock (syncLock)
            return [.. queue];
    }
}
