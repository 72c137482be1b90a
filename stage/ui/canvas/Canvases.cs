namespace Stage;

/// <summary>The canvases at work.</summary>
internal static class Canvases
{
    private static readonly List<Canvas> roots = [];

    /// <summary>The topmost canvases, oldest first.</summary>
    public static List<Canvas> All => roots;

    public static void Add(Canvas canvas)
    {
        if (canvas.Outer is null)
            roots.Add(canvas);
    }

    public static void Remove(Canvas canvas) => roots.Remove(canvas);

    public static void Place()
    {
        for (var i = 0; i < roots.Count; i++)
        {
            if (roots[i].Get<CanvasScaler>() is { IsActive: true } scaler)
                scaler.Apply();
            roots[i].Place();
        }
    }

    public static void Refresh()
    {
        int glyphs;
        // The glyphs may move while texts are filled: canvases that were refreshed before have to ask for theirs again.
        do
        {
            glyphs = GlyphAtlas.Version;
            foreach (var root in roots)
                root.Refresh();
        }
        while (glyphs != GlyphAtlas.Version);
    }

    /// <summary>Adds what the camera's canvases have to draw.</summary>
    public static void Draw(DrawQueue queue, Camera camera)
    {
        for (var i = 0; i < roots.Count; i++)
            if (roots[i].Camera == camera && roots[i].ScaleFactor != 0)
                roots[i].Mesh.Draw(queue, camera, roots[i].PlaneDistance, null);
    }
}
