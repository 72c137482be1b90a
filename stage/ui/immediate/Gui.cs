namespace Stage;

/// <summary>Buttons and texts that are there for as long as they are asked for in every frame. Areas are pixels from the upper left.</summary>
/// <remarks>The first call of a frame gets the first box of the last frame, and so on; each is an object below "GUI", named by its text.</remarks>
public sealed class Gui
{
    private const float CameraOrder = 1000;

    private static readonly Color dark = new(0.1f, 0.12f, 0.12f, 0.86f);

    private readonly List<GuiBox> boxes = [];
    private SceneObject? root, eye;
    private int used;

    /// <summary>Of the texts that follow; white at the start of a frame.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>What lies behind them; dark at the start of a frame.</summary>
    public Color Ground { get; set; } = dark;

    /// <summary>In pixels.</summary>
    public float FontSize { get; set; } = 12;

    /// <summary>Where a text area has its text. Buttons have theirs in the middle.</summary>
    public Alignment TextAlignment { get; set; } = Alignment.UpperLeft;

    /// <summary>Shows a button, and answers whether it was clicked since the last frame.</summary>
    public bool Button(Rect area, string label) => Show(area, label, Alignment.MiddleCenter, takesTouches: true).TakeClick();

    /// <summary>Shows a text on its ground; touches go through it.</summary>
    public void TextArea(Rect area, string text) => Show(area, text, TextAlignment, takesTouches: false);

    internal void Begin() => (used, Color, Ground) = (0, Color.White, dark);

    internal void End()
    {
        for (var i = used; i < boxes.Count; i++)
            boxes[i].Hide();
        // A camera costs, even with nothing to show.
        eye?.SetActive(used > 0);
    }

    internal void Destroy()
    {
        StageObject.Destroy(root);
        StageObject.Destroy(eye);
        (root, eye, used) = (null, null, 0);
        boxes.Clear();
    }

    private GuiBox Show(Rect area, string text, Alignment alignment, bool takesTouches)
    {
        if (used == boxes.Count)
            boxes.Add(new GuiBox(root ??= MakeCanvas()));
        var box = boxes[used++];
        box.Show(area, Ground, takesTouches);
        box.Write(text, Color, FontSize, alignment);
        return box;
    }

    private SceneObject MakeCanvas()
    {
        eye = new SceneObject("GUI Camera");
        eye.KeepAcrossScenes();
        var camera = eye.Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize, camera.Order) = (true, Screen.Size.Y / 2, CameraOrder);
        (camera.Clear, camera.CullingMask) = (CameraClear.Depth, 1 << LayerDef.Gui);

        var canvas = new SceneObject("GUI", rect: true) { Layer = LayerDef.Gui };
        canvas.KeepAcrossScenes();
        canvas.Add<Canvas>().Camera = camera;
        canvas.Add<Raycaster>();
        return canvas;
    }
}
