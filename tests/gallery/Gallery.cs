using System.Numerics;
using Builder;
using Stage;
using Tests.Playing;

namespace Tests.Gallery;

/// <summary>Everything that the stage can do, on one page to scroll through.</summary>
internal sealed class Gallery : ITestScene
{
    private static readonly string folder = Path.Combine(AppContext.BaseDirectory, "gallery");

    private SceneObject page = null!;

    public void Open(GameLoop loop)
    {
        OpenBundles();
        var camera = new SceneObject("UI Camera").Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize, camera.CullingMask, camera.Order) = (true, Screen.Size.Y / 2, 1 << Layers.UI, 10);
        camera.Transform.Position = new Vector3(0, 0, -500);
        page = Load<Template>("gallery").Create();
        var canvas = page.Get<Canvas>()!;
        (canvas.Camera, canvas.PlaneDistance) = (camera, 500);

        var picture = new RenderTexture(652, 380, 24, "farm");
        Find<RawImage>("Farm/Window/Picture").Source = picture;
        FarmPicture.Film(picture, Load<Model>);
        Answer.Tick = Load<Sprite>("check.png");
        ListenToControls();
        WriteOrder();
        RaiseFigures();
        PlotCurves();
        SetBasket();
        FillMarket();
    }

    /// <summary>Builds the page's content as the game's is built, together with the game's models and controls.</summary>
    private static void OpenBundles()
    {
        var (content, source) = (BuildOptions.FindContent(), Path.Combine(folder, "content"));
        foreach (var (bundle, from) in new[] { ("ui", "ui"), ("models", "models"), ("gallery", "../tests/gallery/content") })
            Mirror(Path.Combine(content, from), Path.Combine(source, bundle));
        var result = ContentBuilder.Build(new BuildOptions(source, Path.Combine(folder, "built")) { ScriptAssembly = null });
        result.Errors.ToList().ForEach(Log.Error);
        foreach (var bundle in Directory.EnumerateFiles(Path.Combine(folder, "built", "bundles")))
            Bundle.OpenNow(bundle);
    }

    private static void Mirror(string from, string to)
    {
        Directory.CreateDirectory(to);
        foreach (var old in Directory.GetFiles(to))
            if (!File.Exists(Path.Combine(from, Path.GetFileName(old))))
                File.Delete(old);
        foreach (var file in Directory.EnumerateFiles(from))
        {
            var copy = Path.Combine(to, Path.GetFileName(file));
            if (File.GetLastWriteTimeUtc(copy) != File.GetLastWriteTimeUtc(file))
                File.Copy(file, copy, overwrite: true);
        }
    }

    private static T Load<T>(string name) where T : StageObject
    {
        var request = Assets.Load(name, typeof(T));
        while (!request.IsDone)
            Tasks.Deliver();
        return (T)request.Result!;
    }

    private T Find<T>(string path) where T : class => page.Child("Page/" + path)!.Get<T>()!;

    private void ListenToControls()
    {
        foreach (var control in page.Child("Page/Controls")!.GetAllInChildren<Control>())
            switch (control)
            {
                case Button button:
                    button.Clicked.Add(() => Answer.Show(control));
                    break;
                case Toggle toggle:
                    toggle.Changed.Add(_ => Answer.Show(control));
                    break;
                case Slider slider:
                    slider.Changed.Add(_ => Answer.Show(control));
                    break;
                case InputField field:
                    field.Submitted.Add(_ => Answer.Show(control));
                    break;
                case Dropdown dropdown:
                    dropdown.Changed.Add(_ => Answer.Show(control));
                    break;
            }
    }

    private void WriteOrder()
    {
        var text = Find<Text>("Texts/Order");
        const string link = "the harbour master";
        text.Content = $"Wanted: 12 <quad width=1.00> and 30 <quad width=1.00>, for 450 <quad width=1.00>. Ask <color=#2f7fa6>{link}</color> today.";
        var letter = text.SceneObject.Add<Letter>();
        (letter.Sprites, letter.Link) = ([Load<Sprite>("egg.png"), Load<Sprite>("carrot.png"), Load<Sprite>("coin.png")], link);
    }

    /// <summary>Between the canvas of the page (order 0) and that of the fence (order 2).</summary>
    private void RaiseFigures()
    {
        var ground = page.Child("Page/Depths/Ground")!;
        foreach (var (model, x, turn, scale) in new[] { ("farmer-girl", -190f, 150f, 150f), ("cow", 40f, 215f, 150f), ("hen", 220f, 200f, 170f) })
        {
            var figure = Load<Model>(model + ".model").Create(ground);
            figure.Transform.LocalPosition = new Vector3(x, 0, 0);
            figure.Transform.LocalScale = new Vector3(scale);
            figure.Transform.LocalEuler = new Vector3(-8, turn, 0);
            figure.GetAllInChildren<Renderer>().ForEach(static r => r.SortingOrder = 1);
            if (figure.Get<ClipPlayer>() is not { } player || player["wave"] is not { } wave)
                continue;
            // The legs walk on while the arm waves.
            player.Play("walk");
            wave.Layer = 1;
            wave.AddMixing(figure.FindDeep("arm-right")!.Transform);
            player.Play("wave");
        }

        var sparks = new SceneObject("Sparks", ground).Add<ParticleSystem>();
        sparks.Transform.LocalPosition = new Vector3(-20, 250, 0);
        sparks.Transform.LocalEuler = new Vector3(90, 0, 0);
        sparks.Transform.LocalScale = new Vector3(100);
        (sparks.Sprite, sparks.SortingOrder) = (Load<Sprite>("leaf.png"), 1);
        (sparks.Shape, sparks.ShapeSize, sparks.Rate, sparks.StartLife) = (EmitterShape.Box, new Vector3(5.6f, 0.1f, 0.1f), 9, new Vector2(2.4f, 3.4f));
        (sparks.StartSpeed, sparks.StartSize, sparks.SmallestSize, sparks.Spin) = (new Vector2(0.5f, 0.9f), 0.24f, 0.5f, new Vector2(-120, 120));
        sparks.StartColors = [new(0.91f, 0.55f, 0.32f), new(0.95f, 0.77f, 0.35f), new(0.55f, 0.77f, 0.32f)];
        sparks.AlphaOverLife = [0, 1, 1, 0];
        sparks.Simulate(3);
        sparks.Play();
    }

    private void PlotCurves()
    {
        var plots = page.Child("Page/Curves/Plots")!;
        foreach (var (color, curve) in new (string, Curve)[]
        {
            ("#5d9c35", new Curve(new Keyframe(0, 0, 0, 0), new Keyframe(1, 1, 0, 0))),
            ("#d56a3c", new Curve(new Keyframe(0, 0, 0, 3.2f), new Keyframe(0.55f, 1.25f, 0, 0), new Keyframe(1, 1, 0, 0))),
            ("#3f8fb0", new Curve(new Keyframe(0, 0, 0, 0), new Keyframe(0.45f, 1, 4.4f, -3.6f), new Keyframe(0.78f, 1, 3.6f, -2.2f), new Keyframe(1, 1, 2.2f, 0))),
        })
        {
            Color.TryParse(color, out var paint);
            var well = new SceneObject("Well", plots, rect: true).Add<Image>();
            well.Sprite = Load<Sprite>("well.png");
            var plot = new SceneObject("Plot", well.SceneObject, rect: true).Add<CurvePlot>();
            plot.Rect.Stretch(8);
            (plot.Curve, plot.Color) = (curve, paint);
            var ball = new SceneObject("Ball", plot.SceneObject, rect: true).Add<Image>();
            (ball.Sprite, ball.Rect.SizeDelta, plot.Ball) = (Load<Sprite>("knob.png"), new Vector2(40), ball);
        }
    }

    private void SetBasket()
    {
        Find<Image>("Basket/Into").SceneObject.Add<Basket>().Counter = Find<Text>("Basket/Count");
        foreach (var fruit in (string[])["Carrot", "Egg", "Wheat"])
            Find<Image>($"Basket/{fruit}").SceneObject.Add<Fruit>();
    }

    private void FillMarket()
    {
        var row = Load<Template>("row");
        var content = page.Child("Page/Market/List/Viewport/Content")!;
        for (var i = 1; i <= 5000; i++)
        {
            var thing = row.Create(content);
            thing.Name = $"Row{i}";
            thing.Get<Button>()!.Clicked.Add(() => Answer.Show(thing.Transform));
            thing.Child("Label")!.Get<Text>()!.Content = $"{i}. Sack of wheat";
            thing.Child("Price")!.Get<Text>()!.Content = $"{i % 37 * 5 + 10}";
        }
    }
}
