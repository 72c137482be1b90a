using SkiaSharp;

namespace Stage;

/// <summary>Letters of one design, from a font file.</summary>
public sealed class Font : StageObject
{
    /// <summary>The face with the letter forms of simplified Chinese in the system's collection.</summary>
    private const int PreferredFace = 2;

    private static Font? standard;

    private readonly string name;
    private readonly SKTypeface typeface;
    private readonly Dictionary<int, FontGlyph> glyphs = [];

    /// <summary>A font that only lends letters to others needs none.</summary>
    private readonly Lazy<Kerning> kerning;

    private readonly SKFont ruler;

    /// <summary>Reads a font file (TrueType, OpenType or a collection of them).</summary>
    /// <exception cref="InvalidDataException">The bytes are no font.</exception>
    public Font(byte[] file, string name = "", int face = 0)
        : this(SKTypeface.FromData(SKData.CreateCopy(file), face), new(new Kerning(file, face)), name) { }

    private Font(SKTypeface? typeface, Lazy<Kerning> kerning, string name)
    {
        this.typeface = typeface ?? throw new InvalidDataException($"{name} is no font that can be read");
        (this.name, this.kerning) = (name, kerning);
        // Measured large and without hinting, so that texts wrap alike at every scale of the screen.
        ruler = new SKFont(typeface, 1000) { Subpixel = true, LinearMetrics = true, Hinting = SKFontHinting.None };
        var height = ruler.Metrics.CapHeight / 1000;
        CapHeight = height is > 0.3f and < 1 ? height : 0.72f;
    }

    /// <summary>What texts use that name no font, and where letters are looked for that a font lacks.</summary>
    public static Font Default
    {
        get => standard is { IsDestroyed: false } ? standard : standard = Installed ?? throw new FileNotFoundException("no font: install fonts-noto-cjk");
        set => standard = value;
    }

    public override string Name => name;

    /// <summary>The design for bold text; without one the letters are thickened.</summary>
    public Font? Bold { get; set; }

    /// <summary>What the machine itself has, with more letters than a font that came with the game; none if it is not installed.</summary>
    private static Font? Installed => field is { IsDestroyed: false } ? field : field = FromSystem();

    /// <summary>Where letters are looked for that this font lacks.</summary>
    private Font? Next => this == Installed ? null : this == Default ? Installed : Default;

    /// <summary>Height of the capitals as a share of the size.</summary>
    public float CapHeight { get; }

    /// <summary>The glyph of a character, from another font if this one lacks it.</summary>
    internal FontGlyph Glyph(int character)
    {
        if (glyphs.TryGetValue(character, out var glyph))
            return glyph;
        var id = ruler.GetGlyph(character);
        if (id == 0 && Next?.Glyph(character) is { Id: > 0 } other)
            glyph = other;
        else
            glyph = new FontGlyph(this, id, ruler.GetGlyphWidths([id])[0] / 1000);
        return glyphs[character] = glyph;
    }

    /// <summary>The distance to add between two characters, as a share of the size.</summary>
    internal float Kern(int left, int right) => kerning.Value.Between(left, right);

    /// <summary>The box around a glyph's ink as shares of the size, y up.</summary>
    internal Rect Ink(ushort glyph)
    {
        ruler.GetGlyphWidths([glyph], out var bounds);
        return new Rect(bounds[0].Left / 1000, -bounds[0].Bottom / 1000, bounds[0].Width / 1000, bounds[0].Height / 1000);
    }

    /// <summary>The outline of a glyph at a size in pixels, y down; null for blanks.</summary>
    internal SKPath? Outline(ushort glyph, float size)
    {
        using var font = new SKFont(typeface, size) { Subpixel = true, Hinting = SKFontHinting.None };
        return font.GetGlyphPath(glyph);
    }

    protected internal override void Free()
    {
        ruler.Dispose();
        if (kerning.IsValueCreated)
            kerning.Value.Dispose();
        typeface.Dispose();
    }

    private static Font? FromSystem()
    {
        var font = Open("NotoSansCJK-Regular");
        font?.Bold = Open("NotoSansCJK-Bold");
        return font;
    }

    private static Font? Open(string name) =>
        InstalledFonts.Find($"{name}.ttc") is { } path ? new Font(SKTypeface.FromFile(path, PreferredFace), new(() => new Kerning(path, PreferredFace)), name) : null;
}
