namespace Stage;

/// <summary>The renderers at work.</summary>
internal static class Renderers
{
    public static readonly HashSet<Renderer> All = [];
}
