using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Engines;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Toolchains.InProcess.Emit;

namespace Bench.Wire;

/// <summary>Reliable messages through a network that loses some: a stream of them, and one after the other there and back.</summary>
[MemoryDiagnoser]
[Config(typeof(OnceConnected))]
public class WireBench
{
    private const int Messages = 5_000, Trips = 25;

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

    /// <summary>Few long measurements, since every one waits for a network.</summary>
    private sealed class OnceConnected : ManualConfig
    {
        public OnceConnected() => AddJob(Job.Default
            .WithToolchain(InProcessEmitToolchain.Instance)
            .WithStrategy(RunStrategy.Monitoring)
            .WithWarmupCount(1)
            .WithIterationCount(4));
    }
}
