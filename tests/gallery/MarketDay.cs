/*
 * Builds a fixed, heavy farm scene for measuring. Open takes the built game's bundles first, since
 * the sprites and templates loaded afterwards come from them, then sets up the farm camera, the
 * plants, the animals and the display. FillDisplay relies on Show having created the "UI Camera",
 * which it looks up by name. Nothing here runs per frame: after Open, only the clips it started
 * keep the scene moving.
 */
using System.Numerics;
using BrixGame;
using Stage;
using Tests.Playing;
using static Tests.Gallery.GalleryContent;

namespace Tests.Gallery;

/// <summary>As much as a farm ever shows at once: 600 plants, 40 animals that move, and the player's whole display over them.</summary>
internal sealed class MarketDay : ITestScene
{
    private const int Columns = 20, Rows = 30;

    private static readonly string[] plants = ["crop-wheat-4.png", "crop-corn-4.png", "crop-tomato-4.png", "crop-sunflower-4.png", "crop-carrot-4.png", "crop-pumpkin-4.png"];

    private static readonly string[] animals = ["cow", "chicken", "sheep", "pig", "goat", "duck", "alpaca", "bee"];

    private static readonly string[] clips = ["walk", "eat", "stand"];

    public void Open(GameLoop loop)
    {
        // It is there to be measured: at the pace that a player would have.
        Time.Clock = new SystemClock();
        ComponentTypes.Register(typeof(Launcher).Assembly);
        Folders.Packaged = Path.Combine(BuiltGame.Content, "packaged");
        foreach (var bundle in Directory.EnumerateFiles(Path.Combine(BuiltGame.Content, "server"), "*.bundle", SearchOption.AllDirectories))
            Bundle.OpenNow(bundle);

        var camera = new SceneObject("Farm Camera").Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize, camera.CullingMask) = (true, 4.9f, ~(1 << Layers.UI));
        camera.Background = new Color(0.55f, 0.76f, 0.36f);
        camera.Transform.Position = new Vector3(0, 0, -20);
        Plant();
        // Eight rows of five. Animal 7 is a bee that eats, in column 2 of row 1, at (0, -2.95,
        // -7.9). With 8 kinds and 3 clips, a pair of kind and clip comes back only after 24
        // animals.
        for (var i = 0; i < 40; i++)
            Lead(animals[i % animals.Length], clips[i % clips.Length], new Vector3(i % 5 * 1.1f - 2.2f, i / 5 * 1.15f - 4.1f, -8 + i / 5 * 0.1f));
        FillDisplay();
    }

    private static void Plant()
    {
        var field = new SceneObject("Field");
        for (var i = 0; i < Columns * Rows; i++)
        {
            var (column, row) = (i % Columns, i / Columns);
            var plant = new SceneObject("Plant", field).Add<SpriteRenderer>();
            // Crops stand in blocks of 4 columns by 6 rows: column 9, row 13 gives 2 + 2 = 4, the
            // carrot.
            plant.Sprite = Load<Sprite>(plants[(column / 4 + row / 6) % plants.Length]);
            // Odd rows shift by half a cell, 0.14, as the offset is 0.25 in even rows and 0.75 in
            // odd ones. The depth grows with the row, so that lower rows stand in front.
            plant.Transform.LocalPosition = new Vector3((column - Columns / 2 + (row % 2 + 0.5f) / 2) * 0.28f, (row - Rows / 2) * 0.32f, row * 0.1f);
            plant.Transform.LocalScale = new Vector3(0.22f);
        }
    }

    private static void Lead(string kind, string clip, Vector3 to)
    {
        var animal = Load<Template>($"animal-{kind}").Create();
        animal.Transform.Position = to;
        animal.GetInChildren<ClipPlayer>()!.Play($"animal-{kind}@{clip}");
    }

    private static void FillDisplay()
    {
        var display = Show("UI-Main");
        // Clearing depth alone keeps the farm's picture under the display.
        SceneObject.Find("UI Camera")!.Get<Camera>()!.Clear = CameraClear.Depth;
        Paint(display.Child("Player")!, "Face", "portrait-3.png");
        foreach (var (path, text) in new[] { ("Player/Name", "Sunny Meadow 农场"), ("Player/Level/Text", "27"), ("Player/Way/num", "3,120 / 4,800"), ("Coins/Text", "128,450"), ("Diamonds/Text", "96"), ("Granary/Text", "212/300"), ("Goods/Text", "88/150") })
        {
            var label = display.Child(path)!;
            label.Get<Text>()!.Content = text;
            // The text's parent may be switched off in the template, and the text would then stay
            // unseen.
            label.Parent!.SetActive(true);
        }

        // Each badge is a canvas of its own, as it has to stand between others.
        for (var i = 0; i < 12; i++)
        {
            var badge = Load<Template>("Head-toucaiIcon").Create(display);
            // Three to a row: badge 7 lands at x = 130 + 230 and y = 240 + 400.
            badge.Rect!.AnchoredPosition = new Vector2(130 + i % 3 * 230, 240 + i / 3 * 200);
            badge.Transform.LocalScale = new Vector3(0.8f);
            badge.Add<Canvas>().SortingOrder = 20 + i;
            badge.Child("BackGround/Title")!.Get<Text>()!.Content = $"Neighbour {i + 1}";
            badge.Child("BackGround/Image/LV/LV")!.Get<Text>()!.Content = $"{i * 3 + 4}";
            Paint(badge, "HeadImage", $"portrait-{i + 1}.png");
            Paint(badge, "Flag", "flag-can.png");
            Paint(badge, "icon", "item-wheat.png");
            badge.Child("BackGround/Image/HeadImage/Image")!.SetActive(false);
        }
    }

    /// <summary>
    /// The name is searched at any depth, so no path is needed, but an object with an Image must
    /// exist under it.
    /// </summary>
    private static void Paint(SceneObject within, string name, string picture) => within.FindDeep(name)!.Get<Image>()!.Sprite = Load<Sprite>(picture);
}
