using System.Numerics;
using BrixEngine;
using BrixGame;
using Stage;
using Tests.Stage;

namespace Tests.UI;

/// <summary>The screen manager with a UI root, templates made on the spot, and the game's timers running.</summary>
public abstract class ScreenFixture : StageFixture
{
    protected ScreenFixture()
    {
        Clear();
        ComponentTypes.Register(typeof(FrameMgr).Assembly);
        EngineDelegateCore.MaxSoundVolume = 0;
        Resources = SlowResources.Install();

        Window.Resize(360, 640, false);
        var root = new SceneObject("UI Root");
        var camera = new SceneObject("UICamera", root).Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize, camera.CullingMask) = (true, 320, 1 << LayerDef.UI);
        camera.Transform.Position = new Vector3(0, 0, -100);

        Screens = FrameMgr.Instance = new FrameMgr();
        Screens.ResetUIRootForScreen(root);
        Screens.Start();
        new SceneObject("modules").Add<ScreenModules>().Resources = Resources;
        AddTemplate(FrameMgr.BLACK_BACKGROUND, order: 50, closing: 0.1f);
    }

    protected SlowResources Resources { get; }

    protected FrameMgr Screens { get; }

    public override void Dispose()
    {
        // So that their logics let go of what they listen to; the last animation takes a moment.
        Screens.HideAllFrames(destroy: true);
        Frames(20);
        Screens.Dispose();
        BrixRootCore.ResMgr = null!;
        EngineDelegateCore.MaxSoundVolume = 0.8f;
        base.Dispose();
        Clear();
        GC.SuppressFinalize(this);
    }

    /// <summary>A template that fills the screen, with a panel that takes touches.</summary>
    /// <param name="closing">Seconds for which the panel slides away; 0 for a screen that closes at once.</param>
    protected void AddTemplate(string name, int order, float closing = 0)
    {
        var slide = closing == 0 ? "" : FormattableString.Invariant($$"""
            "TweenPosition": [
              { "style": "OnShow", "duration": {{closing}}, "from": [0, -900, 0] },
              { "style": "OnHide", "duration": {{closing}}, "to": [0, -900, 0] }
            ],
            """);
        Resources.Add(name, Template.Parse($$"""
            {
              "layer": "ui", "rect": "center 0 0", "Canvas": { "SortingOrder": {{order}} }, "CanvasScaler": true, "Raycaster": true,
              "children": [{ "name": "panel", "rect": "fill", {{slide}} "Image": {} }]
            }
            """, name));
    }

    /// <summary>A template of the game itself.</summary>
    protected void AddContent(string file)
    {
        var name = Path.GetFileNameWithoutExtension(file);
        var problems = new List<string>();
        var content = Builder.BuildOptions.FindContent();
        var expander = new TemplateExpander(Find, problems);
        Resources.Add(name, TemplateCompiler.Compile(expander.Expand(Read(Path.Combine(content, file))), name, problems));
        Assert.Empty(problems);

        DataNode Find(string name) => Read(Directory.EnumerateFiles(content, name + ".template", SearchOption.AllDirectories).Single());

        static DataNode Read(string path) => DataNode.Parse(File.ReadAllText(path), path);
    }

    /// <summary>Touches the middle of what the object shows.</summary>
    protected void Tap(SceneObject target)
    {
        var middle = target.Rect!.ToWorldPoint(new Vector3(target.Rect.Rect.Center, 0));
        var place = Screens.UICamera!.WorldToScreen(middle);
        Pointers.Press(0, new Vector2(place.X, place.Y));
        Pointers.Release(0, new Vector2(place.X, place.Y));
    }

    private static void Clear()
    {
        TimerMod.Functions.Clear();
        TimerMod.Pause = false;
        BrixGame.Events.Common.NextFrameExecute.Dispose();
    }
}
