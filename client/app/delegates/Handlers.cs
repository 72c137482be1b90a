namespace Utils;

/// <summary>The lists of handlers within the safe delegates.</summary>
internal static class Handlers
{
    /// <summary>The list with the handler at its end, and nowhere else.</summary>
    public static T? With<T>(T? list, T? handler) where T : Delegate => (T?)Delegate.Combine(Without(list, handler), handler);

    public static T? Without<T>(T? list, T? handler) where T : Delegate => (T?)Delegate.Remove(list, handler);
}
