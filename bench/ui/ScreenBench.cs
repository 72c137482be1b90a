/*
 * Times what FrameMgr's screens cost: the bare objects, a screen built anew, a hidden one shown
 * again, and a frame with five open. SetUp registers and shows six screens, runs ten frames so
 * that they finish opening, then hides screen 0, which the opening benchmarks use. In the loop,
 * Modules drives the managers' updates.
 */
using BenchmarkDotNet.Attributes;
using BrixEngine;
using BrixGame;
using Stage;

namespace Bench.UI;

/// <summary>Opening a screen of 200 widgets, and a frame in which five of them are open and nothing happens.</summary>
[MemoryDiagnoser]
public class ScreenBench
{
    private const int Widgets = 200;

    private FrameMgr screens = null!;
    private Template template = null!;
    private GameLoop loop = null!;
    private ProjectResource resources = null!;

    [GlobalSetup]
    public void SetUp()
    {
        StageReset.Run(new VirtualClock());
        loop = new GameLoop(new NoWindow());
        ComponentTypes.Register(typeof(FrameMgr).Assembly);
        var root = new SceneObject("UI Root");
        var camera = new SceneObject("UI Camera", root).Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize, camera.CullingMask) = (true, 384, 1 << LayerDef.UI);
        camera.Transform.Position = new(0, 0, -100);
        new SceneObject("Modules").Add<Modules>();

        // Both static managers must be set before the first frame, since Modules reads them in
        // OnUpdate.
        screens = FrameMgr.Instance = new FrameMgr();
        resources = BrixRootCore.ResMgrImp = new ProjectResource { UseAssetBundleLoadFromFile = true };
        screens.ResetUIRootForScreen(root);
        // Six screens, so that five stay open once screen 0 is hidden. The template field ends up
        // with the last one's.
        for (var i = 0; i <= 5; i++)
        {
            var name = $"screen {i}";
            // Widgets stand seven to a row: w199 is at x 3 * 95 - 285 = 0 and y 28 * 42 - 600 =
            // 576.
            template = Template.Parse($$"""
                {
                  "layer": "ui", "rect": "fill", "Canvas": { "SortingOrder": {{i}} }, "CanvasScaler": true, "Raycaster": true,
                  "children": [{{string.Join(',', Enumerable.Range(0, Widgets).Select(static i => $$"""{ "name": "w{{i}}", "rect": "center 90 40 {{i % 7 * 95 - 285}} {{i / 7 * 42 - 600}}", "Image": {}, "children": [{ "name": "Label", "rect": "fill", "Text": "{{i}}" }] }"""))}}]
                }
                """, name);
            // ShowFrame is given only a name, so the asset and the logic are registered under it
            // first.
            resources.RegisterAsset(name, template);
            UILogicFact.RegUILogic(name, typeof(Logic));
            screens.ShowFrame(name);
        }

        for (var i = 0; i < 10; i++)
            loop.Frame();

        // Stops the run if the last screen is not visible; otherwise the benchmarks would measure
        // empty work and look fast.
        if (screens.GetFrame("screen 5") is not { Visible: true })
            throw new InvalidOperationException("the screens have not opened");

        screens.HideFrame("screen 0");
    }

    /// <summary>The template's objects alone.</summary>
    [Benchmark(Baseline = true)]
    public void The_objects_are_made() => StageObject.DestroyNow(template.Create());

    /// <summary>With a new logic and all its widgets.</summary>
    [Benchmark]
    public void A_screen_opens()
    {
        screens.ShowFrame("screen 0");
        // The loop doesn't run here, so two of the updates made by Modules are called by hand:
        // this one before the screen is hidden, the queue after.
        resources.Update();
        // Destroying the screen makes the next call build it anew, rather than show a hidden one.
        screens.HideFrame("screen 0", destroy: true);
        NextFrameQueue.Run();
    }

    [Benchmark]
    public void A_closed_screen_opens_again()
    {
        // Screen 0 is hidden without being destroyed, so its objects and logic are used again.
        screens.ShowFrame("screen 0");
        screens.HideFrame("screen 0");
    }

    [Benchmark]
    public void A_frame_with_five_screens_open() => loop.Frame();

    private sealed class Logic : UILogicBase
    {
        public override void OnInit()
        {
            base.OnInit();
            // Asks for an update in each frame, so that idle screens still cost what a live one
            // does.
            NeedUpdateByFrame = true;
            // The names must match those in the template, w0 to w199.
            for (var i = 0; i < Widgets; i++)
                Make<GameLabel>($"w{i}");
        }
    }

    private sealed class Modules : Behaviour
    {
        protected internal override void OnUpdate()
        {
            NextFrameQueue.Run();
            BrixRootCore.ResMgrImp.Update();
            TimerMod.Instance.Update();
            FrameMgr.Instance.Update();
        }
    }
}
