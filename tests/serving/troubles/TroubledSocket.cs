/*
 * Loses, doubles and delays datagrams in both directions while Troubles asks for it, and otherwise
 * passes them straight to the base socket. Both overrides hand a troubled datagram to Suffer,
 * which decides its fate, and GoOn later calls the base method of the same direction.
 */
using System.Net;
using BrixGame.Net;

namespace Tests.Serving;

/// <summary>A socket that behaves like a bad network.</summary>
internal sealed class TroubledSocket(IPEndPoint local, Troubles troubles) : ArqAsyncDgramSocket(local)
{
    public override void Send(IPEndPoint remote, ArraySegment<byte> datagram)
    {
        if (troubles.OnTheWay)
            Suffer(remote, datagram, outward: true);
        else
            base.Send(remote, datagram);
    }

    protected override void OnReceiveCompleted(IPEndPoint remote, ArraySegment<byte> datagram)
    {
        if (troubles.OnTheWay)
            Suffer(remote, datagram, outward: false);
        else
            base.OnReceiveCompleted(remote, datagram);
    }

    private void Suffer(IPEndPoint remote, ArraySegment<byte> datagram, bool outward)
    {
        if (troubles.Silent || Happens(troubles.LossPercent))
            return;

        // Each copy gets its own array, since the caller may reuse its buffer during a delay, and
        // its own random delay, so datagrams can overtake each other.
        for (int copies = Happens(troubles.DoublePercent) ? 2 : 1; copies > 0; copies--)
            _ = GoOn(remote, [.. datagram], outward);
    }

    private async Task GoOn(IPEndPoint remote, byte[] datagram, bool outward)
    {
        if (troubles.DelayMilliseconds > 0)
            await Task.Delay(Random.Shared.Next(troubles.DelayMilliseconds + 1)).ConfigureAwait(false);

        if (outward)
            base.Send(remote, datagram);
        else
            base.OnReceiveCompleted(remote, datagram);
    }

    /// <summary>
    /// Next(100) gives 0 to 99, so 100 percent holds each time.
    /// </summary>
    private static bool Happens(int percent) => percent > 0 && Random.Shared.Next(100) < percent;
}
