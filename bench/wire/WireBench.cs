using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Engines;

namespace Bench.Wire;

/// <summary>Reliable messages through a network that loses some: a stream of them, and one after the other there and back.</summary>
[MemoryDiagnoser]
[SimpleJob(RunStrategy.Monitoring, launchCount: 1, warmupCount: 1, iterationCount: 5)]
public class WireBench
{
    private const int Messages = 10_000, Trips = 50;

    private readonly byte[] message = new byte[100];
    private IMessagePair pair = null!;

    [Params(0, 5, 20)]
    public int LossPercent { get; set; }

    [Params("game", "LiteNetLib")]
    public string Transport { get; set; } = "";

    [GlobalSetup]
    public void Connect() => pair = Transport == "game" ? new GamePair(LossPercent) : new LiteNetPair(LossPercent);

    [GlobalCleanup]
    public void Disconnect() => pair.Dispose();

    /// <summary>The time of one message when many are on their way.</summary>
    [Benchmark(OperationsPerInvoke = Messages)]
    public void Stream()
    {
        pair.Echo = false;
        int goal = pair.Arrived + Messages;
        for (int i = 0; i < Messages; i++)
            pair.Send(message);
        while (pair.Arrived < goal)
            Wait();
    }

    /// <summary>The time from a request to its answer.</summary>
    [Benchmark(OperationsPerInvoke = Trips)]
    public void RoundTrip()
    {
        pair.Echo = true;
        for (int i = 0; i < Trips; i++)
        {
            int goal = pair.Returned + 1;
            pair.Send(message);
            while (pair.Returned < goal)
                Wait();
        }
    }

    private void Wait()
    {
        pair.Update();
        Thread.Sleep(1);
    }
}
