namespace BrixGame;

/// <summary>
/// Reads the text manifest of an asset bundle: a line for an entry, blanks in front for what is below it, dashes for
/// lists and braces for pairs.
/// </summary>
public sealed class AssetBundleManifestDocument
{
    private readonly ManifestParser parser;

    // The entries from the root to the last line's, each with the number of blanks in front of it.
    private readonly List<(ManifestNode Node, int Blanks)> open = [];
    private ManifestNode? lastValue;

    /// <exception cref="NotSupportedException">A token stands where it cannot.</exception>
    public AssetBundleManifestDocument(string text)
    {
        parser = new ManifestParser(text);
        open.Add((Root, -1));
        while (ReadLine() is { } line)
            AddLine(line);
    }

    public ManifestNode Root { get; } = new();

    private static NotSupportedException Unexpected(ManifestToken token) => new("Unexpected token:" + token);

    private List<ManifestToken>? ReadLine()
    {
        if (parser.EOF)
            return null;

        var line = new List<ManifestToken>();
        do
            line.Add(parser.GetNextToken());
        while (line[^1].Type is not (ManifestTokenTypes.EOL or ManifestTokenTypes.EOF));

        return line;
    }

    private void AddLine(List<ManifestToken> line)
    {
        var blanks = line[0] is ManifestTabStop indentation ? indentation.Count : 0;
        var words = line.Where(static token => token.Type != ManifestTokenTypes.Tabstop).ToList();
        if (words.Count == 1)
            return;

        if (words[0].Type == ManifestTokenTypes.ValueBegin)
        {
            // A list stands at the indentation of the entry that it belongs to.
            Close(blanks + 1);
            var owner = open[^1].Node;
            if (owner == Root)
                owner = Open(blanks);

            owner.Values.Add(lastValue = new ManifestNode());
            Fill(lastValue, words, 1);
            if (lastValue.Name is null)
                (lastValue.Name, lastValue.InnerText) = (lastValue.InnerText, null);
        }
        else if (lastValue is not null && blanks > 0 && words.Count == 2 && words[0].Type == ManifestTokenTypes.String)
        {
            // A long value goes on in the next line.
            lastValue.Name += words[0].Text;
            lastValue.InnerText = words[0].Text;
        }
        else
        {
            lastValue = null;
            Close(blanks);
            Fill(Open(blanks), words, 0);
        }
    }

    /// <summary>Leaves the entries that have at least that many blanks in front of them.</summary>
    private void Close(int blanks) => open.RemoveAll(entry => entry.Blanks >= blanks);

    private ManifestNode Open(int blanks)
    {
        var node = new ManifestNode();
        open[^1].Node.Children.Add(node);
        open.Add((node, blanks));
        return node;
    }

    private static void Fill(ManifestNode node, List<ManifestToken> words, int at)
    {
        for (; at < words.Count; at++)
        {
            var word = words[at];
            var next = at + 1 < words.Count ? words[at + 1].Type : ManifestTokenTypes.EOF;
            switch (word.Type)
            {
                case ManifestTokenTypes.String when next == ManifestTokenTypes.Node:
                    node.Name = word.Text;
                    at++;
                    break;
                case ManifestTokenTypes.String when next is ManifestTokenTypes.EOL or ManifestTokenTypes.EOF:
                    node.InnerText = word.Text;
                    break;
                case ManifestTokenTypes.PropertyBegin:
                    at = FillProperties(node, words, at + 1);
                    break;
                case ManifestTokenTypes.String or ManifestTokenTypes.EOL or ManifestTokenTypes.EOF:
                    break;
                default:
                    throw Unexpected(word);
            }
        }
    }

    /// <summary>Reads pairs up to the closing brace and answers its place.</summary>
    private static int FillProperties(ManifestNode node, List<ManifestToken> words, int at)
    {
        string? key = null, value = null;
        for (; ; at++)
        {
            var word = words[at];
            switch (word.Type)
            {
                case ManifestTokenTypes.String:
                    value = word.Text;
                    break;
                case ManifestTokenTypes.Node when key is null && value is not null:
                    (key, value) = (value, null);
                    break;
                case ManifestTokenTypes.Comma or ManifestTokenTypes.PropertyEnd when key is not null && value is not null:
                    node.Properties[key] = value;
                    (key, value) = (null, null);
                    break;
                case ManifestTokenTypes.PropertyEnd when key is null && value is null:
                    break;
                default:
                    throw Unexpected(word);
            }

            if (word.Type == ManifestTokenTypes.PropertyEnd)
                return at;
        }
    }
}
