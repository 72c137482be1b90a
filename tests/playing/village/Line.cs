using System.Net;
using BrixGame.Net;
using Stage;
using Tests.Serving;

namespace Tests.Playing;

/// <summary>The network between the players and the game server in a play: datagrams arrive by the play's clock, with the troubles that it asks for.</summary>
internal sealed class Line(Troubles troubles)
{
    public static readonly IPEndPoint ServerAddress = new(IPAddress.Loopback, 1);

    private readonly Dictionary<IPEndPoint, End> ends = [];
    private readonly PriorityQueue<Datagram, (double Due, long Number)> underWay = new();
    private readonly Random dice = new(1);
    private long sent;
    private int lastPort = ServerAddress.Port;

    /// <summary>Seconds that every datagram takes, each way.</summary>
    public double Lag { get; set; }

    /// <summary>Whether anybody has sent something yet.</summary>
    public bool IsUsed => sent > 0;

    /// <summary>The server's socket.</summary>
    public ArqDgramSocket Listen() => Open(ServerAddress);

    /// <summary>A player's socket.</summary>
    public ArqDgramSocket Connect() => Open(new IPEndPoint(IPAddress.Loopback, ++lastPort));

    /// <summary>Hands over what is due.</summary>
    public void Deliver()
    {
        while (underWay.TryPeek(out var datagram, out var turn) && turn.Due <= Time.RealNow)
        {
            underWay.Dequeue();
            ends.GetValueOrDefault(datagram.To)?.Receive(datagram);
            DatagramPool.Return(datagram.Bytes);
        }
    }

    private End Open(IPEndPoint address) => ends[address] = new End(this, address);

    private void Carry(Datagram datagram)
    {
        sent++;
        if (troubles.Silent || Happens(troubles.LossPercent))
            return;

        for (var copies = Happens(troubles.DoublePercent) ? 2 : 1; copies > 0; copies--)
            underWay.Enqueue(datagram with { Bytes = DatagramPool.Copy(datagram.Bytes) }, (Time.RealNow + Lag + dice.Next(troubles.DelayMilliseconds + 1) / 1000.0, sent));
    }

    private bool Happens(int percent) => dice.Next(100) < percent;

    /// <summary>Sending happens within the game's frames, whose allocations are counted: it makes none.</summary>
    private readonly record struct Datagram(IPEndPoint From, IPEndPoint To, ArraySegment<byte> Bytes);

    /// <summary>Opens and closes as every socket does, but nothing goes through the machine's.</summary>
    private sealed class End(Line line, IPEndPoint address) : ArqDgramSocket(new IPEndPoint(IPAddress.Loopback, 0))
    {
        public override void Send(IPEndPoint remote, ArraySegment<byte> datagram)
        {
            if (!Closed)
                line.Carry(new Datagram(address, remote, datagram));
        }

        public void Receive(Datagram datagram) => OnReceiveCompleted(datagram.From, datagram.Bytes);

        protected override void OnCreate() { }

        protected override void OnDestroy() => line.ends.Remove(address);

        protected override void OnPacketQueued() { }
    }
}
