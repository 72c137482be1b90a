using System.Net;
using BrixGame.Net;

namespace Tests.Wire;

/// <summary>A network inside the test: sockets that reach each other over one link, on a clock that the test moves.</summary>
internal sealed class VirtualNetwork(int seed = 1, uint start = 1000)
{
    private readonly Dictionary<IPEndPoint, VirtualSocket> sockets = [];

    public LossyLink Link { get; } = new(seed);

    public uint Now { get; private set; } = start;

    /// <summary>Called after each step of the clock.</summary>
    public Action? Tick { get; set; }

    public VirtualSocket Open(int port)
    {
        var self = new IPEndPoint(IPAddress.Loopback, port);
        return sockets[self] = new VirtualSocket(this, self);
    }

    public void Run(int milliseconds, int step = 10)
    {
        for (int passed = 0; passed < milliseconds; passed += step)
        {
            Now += (uint)step;
            Link.Advance(step);
            Tick?.Invoke();
        }
    }

    internal sealed class VirtualSocket(VirtualNetwork network, IPEndPoint self) : ArqDgramSocket
    {
        public IPEndPoint Self => self;

        /// <summary>Every datagram that was sent.</summary>
        public List<byte[]> Sent { get; } = [];

        /// <summary>A silent socket neither sends nor receives, like a machine that has died.</summary>
        public bool Silent { get; set; }

        public override void Send(IPEndPoint remote, ArraySegment<byte> datagram)
        {
            if (Silent)
                return;

            Sent.Add([.. datagram]);
            if (network.sockets.TryGetValue(remote, out VirtualSocket? peer))
                network.Link.Send(datagram, bytes => peer.Receive(self, bytes));
        }

        public void Receive(IPEndPoint sender, byte[] datagram)
        {
            if (!Silent)
                OnReceiveCompleted(sender, datagram);
        }

        protected override void OnCreate()
        {
        }

        protected override void OnDestroy()
        {
        }

        protected override void OnPacketQueued()
        {
        }
    }
}
