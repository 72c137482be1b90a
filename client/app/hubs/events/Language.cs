using Utils;

namespace BrixGame.Events;

/// <summary>The texts of the configuration tables.</summary>
[ForScripts]
public static class Language
{
    /// <summary>Arguments: the name of the table file, and its text.</summary>
    public static SafeAction<string, string> Parse;

    /// <summary>The text of a text id of the configuration tables.</summary>
    public static SafeFunc<int, string?> Get;
}
