using System.Numerics;
using BenchmarkDotNet.Attributes;
using Stage;
using Tests.UI;

namespace Bench.UI;

/// <summary>A frame in which a recycling list is scrolled, however many entries it has.</summary>
[MemoryDiagnoser]
public class ListBench
{
    /// <summary>The list goes to and fro over the same entries, by that many units a frame.</summary>
    private const int Step = 40, FramesOneWay = 30;

    private GameLoop loop = null!;
    private LongList list = null!;
    private int frame;

    [Params(100, 100_000)]
    public int Entries { get; set; }

    [ParamsAllValues]
    public LongList.Kind Kind { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        StageReset.Run(new VirtualClock());
        loop = new GameLoop(new NoWindow());
        var camera = new SceneObject("UI Camera").Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize) = (true, 384);
        camera.Transform.Position = new Vector3(0, 0, -100);
        var canvas = new SceneObject("Canvas", rect: true) { Layer = LayerDef.UI };
        canvas.Add<Canvas>().Camera = camera;
        canvas.Add<CanvasScaler>();

        list = new LongList(canvas, Kind);
        list.SetCount(Entries);
        for (var i = 0; i < 10; i++)
            loop.Frame();
    }

    [Benchmark]
    public void A_frame_of_scrolling()
    {
        list.Content.AnchoredPosition += list.Along(frame++ / FramesOneWay % 2 == 0 ? Step : -Step);
        loop.Frame();
    }

    [Benchmark]
    public void An_idle_frame() => loop.Frame();
}
