using System.Text;
using System.Text.RegularExpressions;

namespace Stage;

/// <summary>The files that a shader names in lines such as <c>#include "level.glsl"</c>. They travel at its end, each below a line <c>[file NAME]</c>.</summary>
public static partial class ShaderIncludes
{
    /// <summary>A shader's text with all files that it includes, and that these include. What cannot be found is left for the reader to report.</summary>
    public static string Attach(string text, Func<string, string?> find)
    {
        var whole = new StringBuilder(text);
        var seen = new HashSet<string>();
        var open = new Queue<string>([text]);
        while (open.TryDequeue(out var source))
            foreach (var line in source.AsSpan().EnumerateLines())
                if (NameIn(line) is { } name && seen.Add(name) && find(name) is { } included)
                {
                    whole.Append($"\n[file {name}]\n{included}");
                    open.Enqueue(included);
                }
        return whole.ToString();
    }

    /// <summary>Takes a text apart again: the shader's own, and the attached files in their order.</summary>
    internal static (string Own, OrderedDictionary<string, string> Files) Detach(string text)
    {
        var pieces = FileLine().Split(text);
        var files = new OrderedDictionary<string, string>();
        for (var i = 1; i < pieces.Length; i += 2)
            files[pieces[i]] = pieces[i + 1];
        return (pieces[0], files);
    }

    /// <summary>The file that a line includes; null for other lines.</summary>
    internal static string? NameIn(ReadOnlySpan<char> line) =>
        line.Trim() is var trimmed && trimmed.StartsWith("#include") ? trimmed["#include".Length..].Trim().Trim('"').ToString() : null;

    [GeneratedRegex(@"\n\[file (.+)\]\n")]
    private static partial Regex FileLine();
}
