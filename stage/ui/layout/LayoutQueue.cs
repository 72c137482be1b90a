namespace Stage;

/// <summary>The rectangles whose layout has to be worked out again before the next picture.</summary>
internal static class LayoutQueue
{
    private static List<RectTransform> marked = [];
    private static List<RectTransform> taken = [];

    public static int Count => marked.Count;

    public static void Mark(RectTransform rect)
    {
        if (rect.IsLayoutMarked || Layout.IsCoveredByPass(rect))
            return;
        rect.IsLayoutMarked = true;
        marked.Add(rect);
    }

    /// <summary>Hands over what was marked so far; what is marked from now on waits for the next call.</summary>
    public static List<RectTransform> Take()
    {
        (marked, taken) = (taken, marked);
        marked.Clear();
        foreach (var rect in taken)
            rect.IsLayoutMarked = false;
        return taken;
    }

    /// <summary>What was taken must not be kept in memory from here until the next change.</summary>
    public static void ForgetTaken() => taken.Clear();

    public static void Clear() => Take().Clear();
}
