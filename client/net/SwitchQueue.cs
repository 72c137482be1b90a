namespace BrixGame.Net;

/// <summary>
/// Hands items from any thread to one consumer, which takes whole batches: it calls <see cref="Switch"/> once and
/// then pops until the queue is empty, without a lock.
/// </summary>
public sealed class SwitchQueue<T>(int capacity = 128)
{
    private readonly Lock gate = new();
    private Queue<T> mProduceQueue = new(capacity);
    private Queue<T> mConsumeQueue = new(capacity);

    /// <summary>Whether the consumer's batch is used up. For the consumer only.</summary>
    public bool Empty => mConsumeQueue.Count == 0;

    /// <summary>Whether nothing waits on either side. For any thread.</summary>
    public bool AbsoluteEmpty
    {
        get
        {
            if (mConsumeQueue.Count > 0)
                return false;

            lock (gate)
                return mProduceQueue.Count == 0 && mConsumeQueue.Count == 0;
        }
    }

    public void Push(T item)
    {
        lock (gate)
            mProduceQueue.Enqueue(item);
    }

    /// <summary>Makes everything that was pushed so far the next batch. For the consumer, once its batch is used up.</summary>
    public void Switch()
    {
        lock (gate)
            (mProduceQueue, mConsumeQueue) = (mConsumeQueue, mProduceQueue);
    }

    public T Pop() => mConsumeQueue.Dequeue();

    public void Clear()
    {
        lock (gate)
        {
            mProduceQueue.Clear();
            mConsumeQueue.Clear();
        }
    }
}
