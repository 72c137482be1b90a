/*
 * Fills the page "gallery" with live examples. Open loads the content and shows the page, and then
 * each helper finds its own section by path and adds what the page itself lacks: a filmed farm,
 * answers to controls, text with pictures, models between canvases, curves, drag and drop, and a
 * long list. After that the added components and event handlers do the work.
 */
using System.Numerics;
using Stage;
using Tests.Playing;
using static Tests.Gallery.GalleryContent;

namespace Tests.Gallery;

/// <summary>Everything that the stage can do, on one page to scroll through.</summary>
internal sealed class Gallery : ITestScene
{
    private SceneObject page = null!;

    public void Open(GameLoop loop)
    {
        GalleryContent.Open("gallery", "ui", "models", "../tests/gallery/content");
        // Has to be set before the helpers run, since they all look for their parts below it.
        page = Show("gallery");

        var picture = new RenderTexture(652, 380, 24, "farm");
        Find<RawImage>("Farm/Window/Picture").Source = picture;
        FarmPicture.Film(picture, Load<Model>);
        // Answer shares this one sprite among all its ticks, so it is set before any control can
        // be used.
        Answer.Tick = Load<Sprite>("check.png");
        ListenToControls();
        WriteOrder();
        RaiseFigures();
        PlotCurves();
        SetBasket();
        FillMarket();
    }

    /// <summary>
    /// The path is relative to "Page". A wrong path fails right here, but a missing component comes
    /// back as null and fails only where it is used.
    /// </summary>
    private T Find<T>(string path) where T : class => page.Child("Page/" + path)!.Get<T>()!;

    private void ListenToControls()
    {
        // Each turn of the loop has its own control, so every handler puts the tick on the control
        // that raised it. Kinds not named in the switch get no handler.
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
        // One constant for both the coloured words and Letter.Link, so that the two cannot drift
        // apart.
        const string link = "the harbour master";
        // The three quads stand for the three sprites given to Letter below, in the same order:
        // egg, carrot, coin.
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
            // A figure without a player or without a clip called "wave" is left as it was placed.
            if (figure.Get<ClipPlayer>() is not { } player || player["wave"] is not { } wave)
                continue;
            // The legs walk on while the arm waves.
            player.Play("walk");
            // On a higher layer the wave wins over the walk wherever both move a part, and the
            // mixing limits it to the right arm and what hangs on it. Both are set before the wave
            // is played.
            wave.Layer = 1;
            wave.AddMixing(figure.FindDeep("arm-right")!.Transform);
            player.Play("wave");
        }

        var sparks = new SceneObject("Sparks", ground).Add<ParticleSystem>();
        sparks.Transform.LocalPosition = new Vector3(-20, 250, 0);
        sparks.Transform.LocalEuler = new Vector3(90, 0, 0);
        // The sizes below are in the emitter's own units, which this scale brings up to those of
        // the page: a box 5.6 wide covers 560.
        sparks.Transform.LocalScale = new Vector3(100);
        (sparks.Sprite, sparks.SortingOrder) = (Load<Sprite>("leaf.png"), 1);
        (sparks.Shape, sparks.ShapeSize, sparks.Rate, sparks.StartLife) = (EmitterShape.Box, new Vector3(5.6f, 0.1f, 0.1f), 9, new Vector2(2.4f, 3.4f));
        (sparks.StartSpeed, sparks.StartSize, sparks.SmallestSize, sparks.Spin) = (new Vector2(0.5f, 0.9f), 0.24f, 0.5f, new Vector2(-120, 120));
        sparks.StartColors = [new(0.91f, 0.55f, 0.32f), new(0.95f, 0.77f, 0.35f), new(0.55f, 0.77f, 0.32f)];
        sparks.AlphaOverLife = [0, 1, 1, 0];
        // Runs three seconds ahead, so that about 27 leaves have been let go and the first picture
        // does not show an empty sky.
        sparks.Simulate(3);
        sparks.Play();
    }

    private void PlotCurves()
    {
        var plots = page.Child("Page/Curves/Plots")!;
        // The first curve eases in and out, the second overshoots to 1.25 before it settles, and
        // the third bounces. The third touches 1 at 0.45, 0.78 and 1; it arrives at a key with a
        // rising slope and leaves with a falling one, which makes the sharp corners.
        foreach (var (color, curve) in new (string, Curve)[]
        {
            ("#5d9c35", new Curve(new Keyframe(0, 0, 0, 0), new Keyframe(1, 1, 0, 0))),
            ("#d56a3c", new Curve(new Keyframe(0, 0, 0, 3.2f), new Keyframe(0.55f, 1.25f, 0, 0), new Keyframe(1, 1, 0, 0))),
            ("#3f8fb0", new Curve(new Keyframe(0, 0, 0, 0), new Keyframe(0.45f, 1, 4.4f, -3.6f), new Keyframe(0.78f, 1, 3.6f, -2.2f), new Keyframe(1, 1, 2.2f, 0))),
        })
        {
            Assert.True(Color.TryParse(color, out var paint));
            var well = new SceneObject("Well", plots, rect: true).Add<Image>();
            well.Sprite = Load<Sprite>("well.png");
            var plot = new SceneObject("Plot", well.SceneObject, rect: true).Add<CurvePlot>();
            plot.Rect.Stretch(8);
            (plot.Curve, plot.Color) = (curve, paint);
            // A child of the plot, so that the place which CurvePlot works out in its own
            // rectangle each frame fits the ball as it is.
            var ball = new SceneObject("Ball", plot.SceneObject, rect: true).Add<Image>();
            (ball.Sprite, ball.Rect.SizeDelta, plot.Ball) = (Load<Sprite>("knob.png"), new Vector2(40), ball);
        }
    }

    private void SetBasket()
    {
        // The basket writes to its counter without a check, so it gets one at once, before
        // anything can be dropped.
        Find<Image>("Basket/Into").SceneObject.Add<Basket>().Counter = Find<Text>("Basket/Count");
        // Fruit switches its own Image off and on for touches, so it must sit on an object that
        // has one.
        foreach (var fruit in (string[])["Carrot", "Egg", "Wheat"])
            Find<Image>($"Basket/{fruit}").SceneObject.Add<Fruit>();
    }

    private void FillMarket()
    {
        var row = Load<Template>("row");
        var content = page.Child("Page/Market/List/Viewport/Content")!;
        // As many as 5000 real objects, each with its own button handler, to put weight on the
        // scrolling list.
        for (var i = 1; i <= 5000; i++)
        {
            var thing = row.Create(content);
            thing.Name = $"Row{i}";
            thing.Get<Button>()!.Clicked.Add(() => Answer.Show(thing.Transform));
            thing.Child("Label")!.Get<Text>()!.Content = $"{i}. Sack of wheat";
            // Prices run from 10 to 190 in steps of 5 and start over every 37 rows: row 36 costs
            // 190, row 37 costs 10 and row 40 costs 25.
            thing.Child("Price")!.Get<Text>()!.Content = $"{i % 37 * 5 + 10}";
        }
    }
}
