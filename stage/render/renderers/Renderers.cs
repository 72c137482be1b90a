namespace Stage;

/// <summary>The renderers at work, oldest first, so that equal draws keep their order from frame to frame.</summary>
internal static class Renderers
{
    private static readonly List<Renderer?> all = [];
    private static bool hasHoles;

    public static int Count => all.Count;

    /// <summary>Null where one has left since the last tidying.</summary>
    public static Renderer? At(int index) => all[index];

    public static void Add(Renderer renderer)
    {
        renderer.Slot = all.Count;
        all.Add(renderer);
    }

    public static void Remove(Renderer renderer)
    {
        all[renderer.Slot] = null;
        hasHoles = true;
    }

    /// <summary>Tells those that came into sight of a camera in this frame, or left it.</summary>
    public static void TellVisibility()
    {
        for (var i = 0; i < all.Count; i++)
            all[i]?.TellVisible(all[i]!.SeenIn == Time.FrameCount);
    }

    /// <summary>Closes the gaps; not while somebody walks through the list.</summary>
    public static void Tidy()
    {
        if (!hasHoles)
            return;
        var to = 0;
        for (var i = 0; i < all.Count; i++)
        {
            if (all[i] is not { } renderer)
                continue;
            all[to] = renderer;
            renderer.Slot = to++;
        }
        all.RemoveRange(to, all.Count - to);
        hasHoles = false;
    }
}
