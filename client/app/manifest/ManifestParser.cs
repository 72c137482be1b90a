using System.Globalization;
using System.Text;

namespace BrixGame;

/// <summary>Cuts the text of a manifest into tokens.</summary>
public sealed class ManifestParser(string content)
{
    private int idx;
    private int line = 1;
    private int column = 1;
    private bool isLineStart = true;

    public bool EOF => idx >= content.Length;

    public static bool IsTerminalChar(char c) => c is '\n' or '\r' or ' ' or ',' or ':' or '{' or '}';

    public ManifestToken GetNextToken()
    {
        while (!EOF && content[idx] == '\r')
            Take();

        var (startLine, startColumn) = (line, column);
        if (EOF)
            return new ManifestToken(ManifestTokenTypes.EOF, "", startLine, startColumn);

        var type = content[idx] switch
        {
            '\n' => ManifestTokenTypes.EOL,
            ' ' => ManifestTokenTypes.Tabstop,
            ',' => ManifestTokenTypes.Comma,
            ':' => ManifestTokenTypes.Node,
            '{' => ManifestTokenTypes.PropertyBegin,
            '}' => ManifestTokenTypes.PropertyEnd,
            '-' when isLineStart => ManifestTokenTypes.ValueBegin,
            _ => ManifestTokenTypes.String,
        };
        isLineStart = type == ManifestTokenTypes.EOL;
        var text = type switch
        {
            ManifestTokenTypes.EOL => TakeLineEnd(),
            ManifestTokenTypes.Tabstop => TakeBlanks(),
            ManifestTokenTypes.String => TakeString(),
            _ => Take().ToString(),
        };
        return new ManifestToken(type, text, startLine, startColumn);
    }

    private char Take()
    {
        column++;
        return content[idx++];
    }

    private string TakeLineEnd()
    {
        Take();
        (line, column) = (line + 1, 1);
        return "";
    }

    private string TakeBlanks()
    {
        var start = idx;
        while (!EOF && content[idx] == ' ')
            Take();

        return content[start..idx];
    }

    /// <summary>A word. Inside double quotes it may hold anything; "\u0041" is a character by its code.</summary>
    private string TakeString()
    {
        var text = new StringBuilder();
        for (var isQuoted = false; !EOF && (isQuoted || !IsTerminalChar(content[idx]));)
        {
            var c = Take();
            if (c == '"')
                isQuoted = !isQuoted;
            else if (c == '\\' && !EOF)
                text.Append(TakeEscape());
            else
                text.Append(c);
        }

        return text.ToString();
    }

    private char TakeEscape()
    {
        var code = Take();
        if (code != 'u')
            return code;

        if (idx + 4 > content.Length)
            throw new FormatException($"\\u needs four digits (Line:{line} Column:{column})");

        var digits = content.AsSpan(idx, 4);
        (idx, column) = (idx + 4, column + 4);
        return (char)ushort.Parse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture);
    }
}
