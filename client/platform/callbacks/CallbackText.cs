using Utils;

namespace BrixGame;

/// <summary>The form of all answers of the host: <c>type::key=value$#key=value</c>. Values have neither "::" nor "$#" in them.</summary>
public static class CallbackText
{
    private const string PartEnd = "::";
    private const string PieceEnd = "$#";

    /// <summary>Takes an answer apart. Parameters are null when it has none. A malformed answer is logged, without its values, and refused.</summary>
    public static bool TryRead(string text, out string type, out Dictionary<string, string>? parameters)
    {
        parameters = null;
        var parts = text.Split(PartEnd, StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length == 0)
        {
            type = "";
            D.error("The host sent an answer without a type.");
            return false;
        }

        type = parts[0];
        if (parts.Length == 1)
            return true;

        var read = new Dictionary<string, string>();
        foreach (var piece in parts[1].Split(PieceEnd))
        {
            var end = piece.IndexOf('=');
            if (end < 0 || !read.TryAdd(piece[..end], piece[(end + 1)..]))
            {
                D.error("The host's answer {0} is malformed after {1} parameters.", type, read.Count);
                return false;
            }
        }

        parameters = read;
        return true;
    }

    /// <summary>Writes an answer; what would break its form is taken out of the values.</summary>
    public static string Write(string type, params ReadOnlySpan<(string Key, string Value)> parameters)
    {
        var text = type + PartEnd;
        for (var i = 0; i < parameters.Length; i++)
            text += (i > 0 ? PieceEnd : "") + parameters[i].Key + "=" + Defuse(parameters[i].Value);
        return text;
    }

    // Twice: the first pass makes ": ::" of ":::".
    private static string Defuse(string value) => value.Replace(PartEnd, ": :").Replace(PartEnd, ": :").Replace(PieceEnd, "$ #");
}
