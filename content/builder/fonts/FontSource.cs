using System.Text;
using Stage;

namespace Builder.Fonts;

/// <summary>Makes a font with the letters that the game needs out of fonts that the machine has.</summary>
/// <remarks>A ".font" file is a record: the files of the "regular" and "bold" letters, each followed by the name of the face in it.</remarks>
internal static class FontSource
{
    // Latin with accents, punctuation, signs, arrows and shapes, kana, and the full-width forms.
    private static readonly (int First, int Last)[] ranges =
    [
        (0x20, 0x7e), (0xa0, 0x17f), (0x2010, 0x2027), (0x2030, 0x205e), (0x20ac, 0x20ac), (0x2122, 0x2122), (0x2190, 0x2193), (0x2212, 0x221a),
        (0x25a0, 0x25cf), (0x2605, 0x2606), (0x2713, 0x2717), (0x3000, 0x303f), (0x3040, 0x30ff), (0xff00, 0xffef),
    ];

    /// <summary>All that the standard for simplified Chinese has, and what the game's texts have beside it.</summary>
    public static SortedSet<int> Characters(IEnumerable<string> texts)
    {
        var characters = new SortedSet<int>();
        foreach (var (first, last) in ranges)
            characters.UnionWith(Enumerable.Range(first, last - first + 1));
        Encoding.RegisterProvider(CodePagesEncodingProvider.Instance);
        var chinese = Encoding.GetEncoding(936);
        for (var row = 0xb0; row <= 0xf7; row++)
            for (var cell = 0xa1; cell <= 0xfe; cell++)
                characters.UnionWith(chinese.GetString([(byte)row, (byte)cell]).Select(static c => (int)c).Where(static c => c is >= 0x4e00 and <= 0x9fff));
        foreach (var text in texts)
            characters.UnionWith(text.EnumerateRunes().Select(static r => r.Value).Where(static v => v > 0x20));
        return characters;
    }

    /// <summary>Where on this machine the faces of a font lie, the regular one first.</summary>
    /// <exception cref="ContentException">One is not installed.</exception>
    public static List<(string File, string Name)> Faces(SourceFile source)
    {
        var data = DataNode.Parse(source.Bytes, source.Place);
        return [.. ((string[])["regular", "bold"]).Select(key => data[key]).OfType<DataNode>().Select(Find)];

        (string, string) Find(DataNode face)
        {
            if (face.Items is not [var file, var name])
                throw new ContentException(source.Place, face.Line, "a face is a file and a name");
            var path = InstalledFonts.Find(file.Text)
                ?? throw new ContentException(source.Place, face.Line, $"{file.Text} is not installed (on Debian: apt install fonts-noto-cjk)");
            return (path, name.Text);
        }
    }

    public static byte[] Make(SourceFile source, SortedSet<int> characters) =>
        FontCollection.Write([.. Faces(source).Select(face => new FontSubset(File.ReadAllBytes(face.File), face.Name, characters).Make())]);
}
