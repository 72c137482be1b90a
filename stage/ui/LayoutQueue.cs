namespace Stage;

/// <summary>The rectangles whose layout has to be worked out again before the next picture.</summary>
internal static class LayoutQueue
{
    private static readonly HashSet<RectTransform> marked = [];

    public static void Mark(RectTransform rect) => marked.Add(rect);

    public static void Clear() => marked.Clear();
}
