namespace Utils;

/// <summary>The game's log.</summary>
public static class D
{
    public static void log(object? format, params object?[]? paramList) => Console.WriteLine(Text(format, paramList));

    public static void warn(object? format, params object?[]? paramList) => Console.Error.WriteLine(Text(format, paramList));

    public static void error(object? format, params object?[]? paramList) => Console.Error.WriteLine(Text(format, paramList));

    // Without arguments the text stays as it is, so that one with braces can be logged.
    private static string Text(object? format, object?[]? paramList) =>
        format is string text && paramList is { Length: > 0 } ? string.Format(text, paramList) : format?.ToString() ?? "";
}
