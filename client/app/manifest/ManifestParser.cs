/*
 * Turns manifest text into tokens on demand, one for each GetNextToken call, with the reading
 * position kept in shared fields. ReadToken chooses the kind of token by the next character and
 * leaves the rest to a Take method for that kind. PeekNextToken reads in the same way and then
 * puts the fields back. AssetBundleManifestDocument pulls tokens until a line end or the end of
 * the text.
 */
using System.Globalization;
using System.Text;

namespace BrixGame;

/// <summary>Cuts the text of a manifest into tokens.</summary>
public sealed class ManifestParser(string content)
{
    private int idx;
    private int line = 1;
    private int column = 1;
    private ManifestToken? lastToken;

    /// <summary>
    /// Goes by the raw position: with only a '\r' left it is still false, though the next token is
    /// a ManifestEOF.
    /// </summary>
    public bool EOF => idx >= content.Length;

    /// <summary>The token before the one that was answered last.</summary>
    public ManifestToken? LastToken { get; private set; }

    public static bool IsTerminalChar(char c) => c is '\n' or '\r' or ' ' or ',' or ':' or '{' or '}';

    /// <summary>How many digits follow the code of an escape.</summary>
    public static int GetEscapeLength(string code) => code == "u" ? 4 : 0;

    /// <summary>What an escape stands for; none for a code that is not known.</summary>
    public static string? FinishEscape(string code, string digits) =>
        code == "u" ? ((char)ushort.Parse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture)).ToString() : null;

    /// <summary>
    /// ReadToken runs while lastToken still holds the previous token, by which it tells a dash that
    /// opens a line from one inside it, as in "a -5".
    /// </summary>
    public ManifestToken GetNextToken()
    {
        (LastToken, lastToken) = (lastToken, ReadToken());
        return lastToken;
    }

    /// <summary>The token so many ahead, which stays unread.</summary>
    public ManifestToken PeekNextToken(int n = 1)
    {
        // These five fields are the whole reading state; a further one must be restored here and
        // cleared in Reset too.
        var before = (idx, line, column, lastToken, LastToken);
        var token = GetNextToken();
        while (--n > 0)
            token = GetNextToken();

        (idx, line, column, lastToken, LastToken) = before;
        return token;
    }

    public void Reset() => (idx, line, column, lastToken, LastToken) = (0, 1, 1, null, null);

    private ManifestToken ReadToken()
    {
        while (!EOF && content[idx] == '\r')
            Take();

        var (startLine, startColumn) = (line, column);
        ManifestToken token = EOF ? new ManifestEOF() : content[idx] switch
        {
            '\n' => new ManifestEOL { Text = TakeLineEnd() },
            ' ' => new ManifestTabStop { Text = TakeBlanks() },
            ',' => new ManifestComma { Text = TakeSign() },
            ':' => new ManifestNodeToken { Text = TakeSign() },
            '{' => new ManifestPropertyBegin { Text = TakeSign() },
            '}' => new ManifestPropertyEnd { Text = TakeSign() },
            '-' when lastToken is null or ManifestEOL => new ManifestValueBegin { Text = TakeSign() },
            _ => new ManifestStringToken { Text = TakeString() },
        };
        return token with { LineNumber = startLine, ColumnNumber = startColumn };
    }

    private char Take()
    {
        column++;
        return content[idx++];
    }

    private string TakeSign() => Take().ToString();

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
        // Quotes are dropped and only switch the terminal characters off and on, so a" b:"c gives
        // the one word a b:c.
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

    private string TakeEscape()
    {
        var code = TakeSign();
        var length = GetEscapeLength(code);
        // Checked before Substring, so that a text cut off inside an escape fails with its
        // position.
        if (idx + length > content.Length)
            throw new FormatException($"\\{code} needs {length} digits (Line:{line} Column:{column})");

        var digits = content.Substring(idx, length);
        (idx, column) = (idx + length, column + length);
        // An unknown code stands for itself, so \" gives a quote that does not end the quoted
        // part.
        return FinishEscape(code, digits) ?? code;
    }
}
