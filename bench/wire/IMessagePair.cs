namespace Bench.Wire;

/// <summary>A client and a server that sends every message back when asked to, connected through one kind of reliable channel.</summary>
internal interface IMessagePair : IDisposable
{
    /// <summary>Messages that have arrived at the server.</summary>
    int Arrived { get; }

    /// <summary>Messages that have come back.</summary>
    int Returned { get; }

    bool Echo { set; }

    void Send(byte[] message);

    /// <summary>Lets both sides work.</summary>
    void Update();
}
