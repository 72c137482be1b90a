namespace BrixGame.Net;

/// <summary>How a session trades bandwidth for speed, and how long it waits. Times are in milliseconds, windows in segments.</summary>
/// <param name="NoDelay">Above 0: shorter time-outs, for a game rather than a download.</param>
/// <param name="Interval">How often the engine sends.</param>
/// <param name="Resend">How many later acknowledgements make a segment count as lost; 0 only lets it time out.</param>
/// <param name="NC">1 ignores congestion.</param>
/// <param name="HeartbeatTimeout">A session closes after this long without a received datagram.</param>
/// <param name="ConnectTimeout">A session that is still connecting says so at this interval.</param>
/// <param name="KeepAliveTime">A session asks for a ping after this long without sending.</param>
public readonly record struct ArqSessionConfigure(
    int NoDelay,
    int Interval,
    int Resend,
    int NC,
    uint HeartbeatTimeout,
    uint ConnectTimeout,
    int SndWindow,
    int RcvWindow,
    uint KeepAliveTime)
{
    public static readonly ArqSessionConfigure Default = new(0, 10, 0, 0, 64000, 12000, 128, 128, 24000);
    public static readonly ArqSessionConfigure Normal = new(0, 10, 0, 1, 32000, 8000, 128, 128, 12000);
    public static readonly ArqSessionConfigure Fast = new(1, 10, 2, 1, 16000, 5000, 128, 128, 8000);
}
