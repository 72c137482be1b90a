/*
 * Turns UTF-8 JSON into a tree of nodes and back. Parse leads one Utf8JsonReader through the
 * recursive Read, which makes a node for each value and asks a LineCounter for its line. Reader
 * and counter are structs passed by reference, so that their progress carries over between the
 * levels of recursion. Numbers stay text until Number is asked for. ToJson walks the tree with
 * Write; comments and line numbers are not written.
 */
using System.Buffers;
using System.Globalization;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Stage;

/// <summary>A value of a data file that knows the line on which it stands. Files are JSON; comments and trailing commas are welcome.</summary>
public sealed class DataNode
{
    private static readonly JsonReaderOptions options = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };
    private static readonly JsonWriterOptions plainText = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public DataNode(DataKind kind, string file = "", int line = 0) => (Kind, File, Line) = (kind, file, line);

    public DataKind Kind { get; }

    /// <summary>A text as it is, a number as it was written, "true" or "false".</summary>
    public string Text { get; init; } = "";

    public List<DataNode> Items { get; } = [];

    /// <summary>The values of a record by name, in the order of the file.</summary>
    public OrderedDictionary<string, DataNode> Members { get; } = [];

    public string File { get; }

    public int Line { get; }

    /// <summary>File and line, as error messages begin.</summary>
    public string Place => $"{File}:{Line}";

    /// <summary>
    /// A quoted "true" is of kind Text and does not count.
    /// </summary>
    public bool IsTrue => Kind == DataKind.Bool && Text == "true";

    /// <summary>
    /// Parsed anew at each call and without a look at Kind, so the quoted text "4" gives 4, while
    /// text that is no number throws FormatException. The invariant culture keeps the point as
    /// decimal sign on any machine.
    /// </summary>
    public double Number => double.Parse(Text, NumberStyles.Float, CultureInfo.InvariantCulture);

    /// <summary>
    /// Null when the member is absent, also for parsed nodes that are no record; a member written
    /// as null gives a node of kind Null instead.
    /// </summary>
    public DataNode? this[string member] => Members.GetValueOrDefault(member);

    /// <exception cref="AssetException">It is no JSON; the message names file, line and reason.</exception>
    public static DataNode Parse(ReadOnlySpan<byte> utf8, string file)
    {
        // Utf8JsonReader rejects a byte order mark. The mark is three bytes long and holds no line
        // break, so line numbers stay right without it.
        if (utf8.StartsWith("\uFEFF"u8))
            utf8 = utf8[3..];
        var reader = new Utf8JsonReader(utf8, options);
        // Must get the same shortened span as the reader, whose token positions count from the
        // start of that span.
        var lines = new LineCounter(utf8);
        try
        {
            if (!reader.Read())
                throw new AssetException(file, "is empty");
            var root = Read(ref reader, ref lines, file);
            // Reading on past the root finds out whether anything but white space and comments
            // follows; otherwise it would go unnoticed.
            if (reader.Read())
                throw new AssetException($"{file}:{lines.At(reader.TokenStartIndex)}", "there is more after the end");
            return root;
        }
        catch (JsonException e)
        {
            // The reader's messages end in their own line and byte position. That tail is cut
            // because the place goes in front, where the zero-based LineNumber needs one added.
            var reason = e.Message.Split(" LineNumber")[0].TrimEnd('.');
            throw new AssetException($"{file}:{e.LineNumber + 1}", reason);
        }
    }

    public static DataNode Parse(string json, string file) => Parse(Encoding.UTF8.GetBytes(json), file);

    /// <summary>The value as JSON without white space.</summary>
    public byte[] ToJson()
    {
        var buffer = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(buffer, plainText))
            Write(writer);
        return buffer.WrittenSpan.ToArray();
    }

    public override string ToString() => Encoding.UTF8.GetString(ToJson());

    private static DataNode Read(ref Utf8JsonReader reader, ref LineCounter lines, string file)
    {
        // Asked before any child is read, since the counter only moves forward; a list or record
        // thus bears the line of its opening bracket.
        var line = lines.At(reader.TokenStartIndex);
        switch (reader.TokenType)
        {
            case JsonTokenType.StartArray:
                var list = new DataNode(DataKind.List, file, line);
                // A nested Read stops on the last token of its value, so the next step lands on
                // the next item or on the closing bracket.
                while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
                    list.Items.Add(Read(ref reader, ref lines, file));
                return list;
            case JsonTokenType.StartObject:
                var record = new DataNode(DataKind.Record, file, line);
                while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
                {
                    var name = reader.GetString()!;
                    // Kept from before the value is read, because the counter cannot go back; a
                    // repeated name is reported on its own line even if its value spans many.
                    var at = lines.At(reader.TokenStartIndex);
                    reader.Read();
                    if (!record.Members.TryAdd(name, Read(ref reader, ref lines, file)))
                        throw new AssetException($"{file}:{at}", $"\"{name}\" stands here twice");
                }
                return record;
            case JsonTokenType.String:
                return new DataNode(DataKind.Text, file, line) { Text = reader.GetString()! };
            case JsonTokenType.Number:
                // Keeps the digits as written, so 1.50 or a very long integer loses nothing to a
                // conversion.
                return new DataNode(DataKind.Number, file, line) { Text = Encoding.ASCII.GetString(reader.ValueSpan) };
            case JsonTokenType.True or JsonTokenType.False:
                return new DataNode(DataKind.Bool, file, line) { Text = reader.GetBoolean() ? "true" : "false" };
            default:
                return new DataNode(DataKind.Null, file, line);
        }
    }

    private void Write(Utf8JsonWriter writer)
    {
        switch (Kind)
        {
            case DataKind.List:
                writer.WriteStartArray();
                foreach (var item in Items)
                    item.Write(writer);
                writer.WriteEndArray();
                break;
            case DataKind.Record:
                writer.WriteStartObject();
                foreach (var (name, value) in Members)
                {
                    writer.WritePropertyName(name);
                    value.Write(writer);
                }
                writer.WriteEndObject();
                break;
            case DataKind.Text:
                writer.WriteStringValue(Text);
                break;
            case DataKind.Null:
                writer.WriteNullValue();
                break;
            default:
                // Numbers and booleans are JSON already. WriteRawValue checks the text and throws
                // if it is not valid JSON.
                writer.WriteRawValue(Text);
                break;
        }
    }

    /// <summary>Turns ever growing byte positions into line numbers.</summary>
    private ref struct LineCounter(ReadOnlySpan<byte> text)
    {
        private readonly ReadOnlySpan<byte> text = text;
        private int position, line = 1;

        public int At(long index)
        {
            line += text[position..(int)index].Count((byte)'\n');
            position = (int)index;
            return line;
        }
    }
}
