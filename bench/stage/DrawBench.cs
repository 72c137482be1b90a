using BenchmarkDotNet.Attributes;
using Stage;

namespace Bench.Stage;

/// <summary>What a frame of a full farm takes, and the part of it that the game's own thread works; the driver draws beside it.</summary>
[MemoryDiagnoser]
public class DrawBench : IDisposable
{
    private readonly SdlWindow window = new("Bench");
    private readonly DrawQueue queue = new();
    private GameLoop loop = null!;

    [GlobalSetup]
    public void Setup()
    {
        loop = new GameLoop(window);
        Time.Clock = new VirtualClock();
        FullFarm.Build();
        loop.Frame();
    }

    /// <summary>All of it, with the picture finished.</summary>
    [Benchmark(Baseline = true)]
    public void Frame() => loop.Frame();

    /// <summary>Gathering, sorting and joining what the farm's camera sees, without drawing it.</summary>
    [Benchmark]
    public int Gather()
    {
        queue.Clear();
        Rendering.Gather(queue, Camera.All[0]);
        return queue.Count;
    }

    [GlobalCleanup]
    public void Dispose()
    {
        Console.WriteLine(FrameStats.ToJson());
        window.Dispose();
        GC.SuppressFinalize(this);
    }
}
