using HarfBuzzSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Stage;

/// <summary>How much closer or farther apart pairs of letters stand than their widths say.</summary>
internal sealed class Kerning : IDisposable
{
    // Only alphabets are spaced by pairs; ideographs all fill their square.
    private const int LastLetter = 0x52f;

    private static readonly Feature[] features = [new(Tag.Parse("kern"), 1), new(Tag.Parse("liga"), 0)];

    private readonly Blob blob;
    private readonly Face face;
    private readonly HarfBuzzSharp.Font font;
    private readonly Buffer buffer = new();
    private readonly Dictionary<int, float> pairs = [];

    public Kerning(byte[] file, int index) : this(Copy(file), index) { }

    public Kerning(string path, int index) : this(Blob.FromFile(path), index) { }

    private Kerning(Blob blob, int index)
    {
        this.blob = blob;
        face = new Face(blob, index);
        font = new HarfBuzzSharp.Font(face);
        font.SetFunctionsOpenType();
    }

    /// <summary>The distance to add between two characters, as a share of the font's size.</summary>
    public float Between(int left, int right)
    {
        if (left is <= ' ' or > LastLetter || right is <= ' ' or > LastLetter)
            return 0;
        var pair = left << 16 | right;
        return pairs.TryGetValue(pair, out var distance) ? distance : pairs[pair] = Measure(left, right);
    }

    public void Dispose()
    {
        buffer.Dispose();
        font.Dispose();
        face.Dispose();
        blob.Dispose();
    }

    // Not from a stream: that would read the managed bytes ever after, wherever the collector has moved them.
    private static unsafe Blob Copy(byte[] file)
    {
        fixed (byte* bytes = file)
            return new Blob((nint)bytes, file.Length, MemoryMode.Duplicate);
    }

    private float Measure(int left, int right)
    {
        buffer.ClearContents();
        buffer.AddUtf16([(char)left, (char)right]);
        buffer.GuessSegmentProperties();
        font.Shape(buffer, features);
        var placed = buffer.GetGlyphPositionSpan();
        if (placed.Length != 2)
            return 0;
        return (placed[0].XAdvance - font.GetHorizontalGlyphAdvance(buffer.GetGlyphInfoSpan()[0].Codepoint)) / (float)Math.Max(1, face.UnitsPerEm);
    }
}
