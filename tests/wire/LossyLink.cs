namespace Tests.Wire;

/// <summary>A bad network on a virtual clock: it loses, doubles, delays and so reorders datagrams, the same way for the same seed.</summary>
internal sealed class LossyLink(int seed)
{
    private readonly Random random = new(seed);
    private readonly PriorityQueue<Action, (long Time, long Order)> underway = new();
    private long now;
    private long sent;

    public double Loss { get; set; }
    public double Duplicates { get; set; }
    public int MinDelay { get; set; }
    public int MaxDelay { get; set; }

    /// <summary>Sends a datagram on its way. The bytes are copied.</summary>
    public void Send(ReadOnlySpan<byte> datagram, Action<byte[]> deliver)
    {
        int copies = random.NextDouble() < Loss ? 0 : random.NextDouble() < Duplicates ? 2 : 1;
        for (int i = 0; i < copies; i++)
        {
            byte[] copy = datagram.ToArray();
            underway.Enqueue(() => deliver(copy), (now + random.Next(MinDelay, MaxDelay + 1), sent++));
        }
    }

    /// <summary>Moves the clock and delivers what has arrived by then.</summary>
    public void Advance(int milliseconds)
    {
        now += milliseconds;
        while (underway.TryPeek(out _, out (long Time, long Order) next) && next.Time <= now)
            underway.Dequeue()();
    }
}
