/*
 * Compares three ways to make an inactive farm with 20 plots, each with a disabled camera. SetUp
 * parses the template once and keeps one instance for Clone to copy. Each benchmark destroys what
 * it makes, so the times include destruction and no objects pile up.
 */
using BenchmarkDotNet.Attributes;
using Stage;

namespace Bench;

/// <summary>Making instances of a template, beside copying an instance and building the tree in code.</summary>
[MemoryDiagnoser]
public class TemplateBench
{
    private Template template = null!;
    private SceneObject original = null!;

    [GlobalSetup]
    public void SetUp()
    {
        var child = """{ "name": "plot", "position": [1, 2, 3], "Camera": { "Enabled": false, "OrthographicSize": 4, "Near": 1, "Background": "#a0c040" } }""";
        template = Template.Parse($$"""{ "active": false, "children": [{{string.Join(',', Enumerable.Repeat(child, 20))}}] }""", "farm");
        original = template.Create();
    }

    [Benchmark(Baseline = true)]
    public void ByHand()
    {
        var farm = new SceneObject("farm", active: false);
        for (var i = 0; i < 20; i++)
        {
            // Must match the JSON in SetUp to compare like with like: #a0c040 divided by 255 is
            // about 0.63, 0.75, 0.25.
            var plot = new SceneObject("plot", farm);
            plot.Transform.LocalPosition = new(1, 2, 3);
            var camera = plot.Add<Camera>();
            (camera.Enabled, camera.OrthographicSize, camera.Near, camera.Background) = (false, 4, 1, new Color(0.63f, 0.75f, 0.25f));
        }
        StageObject.DestroyNow(farm);
    }

    [Benchmark]
    public void Create() => StageObject.DestroyNow(template.Create());

    [Benchmark]
    public void Clone() => StageObject.DestroyNow(original.Clone());
}
