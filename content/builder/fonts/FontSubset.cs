/*
 * Cuts one face out of a collection and thins it to the wanted characters. The constructor finds
 * the face by its full name and keeps the glyph of each wanted character; Make then copies some
 * tables as they are, writes a new character map and has Outlines shrink the drawings. Since no
 * glyph is renumbered, the copied tables still fit.
 */
using System.Buffers.Binary;
using System.Text;

namespace Builder.Fonts;

/// <summary>One face of an OpenType collection with only the outlines of some characters. Glyphs keep their numbers.</summary>
internal sealed class FontSubset
{
    private static readonly string[] kept = ["head", "hhea", "hmtx", "maxp", "name", "OS/2", "post", "GPOS"];

    private readonly byte[] file;
    private readonly Dictionary<string, (int Start, int Length)> tables;
    /// <summary>
    /// Sorted by character, which WriteCharacters needs to find runs and to write them in ascending
    /// order.
    /// </summary>
    private readonly SortedDictionary<int, int> glyphs = [];

    public FontSubset(byte[] file, string face, SortedSet<int> characters)
    {
        this.file = file;
        tables = FindFace(face);
        // A wanted character that the face lacks is left out without an error.
        foreach (var (character, glyph) in ReadCharacters())
            if (characters.Contains(character))
                glyphs[character] = glyph;
    }

    public List<(string Tag, byte[] Bytes)> Make()
    {
        var made = kept.Where(tables.ContainsKey).Select(tag => (tag, Table(tag).ToArray())).ToList();
        made.Add(("cmap", WriteCharacters()));
        // Glyph 0, which stands in for missing characters, stays whatever was asked for. Outlines
        // writes into its array, so it gets a copy and the file stays unchanged.
        made.Add(("CFF ", new Outlines(Table("CFF ").ToArray(), [0, .. glyphs.Values]).Trim()));
        return made;
    }

    private ReadOnlySpan<byte> Table(string tag) => file.AsSpan(tables[tag].Start, tables[tag].Length);

    private int U16(int at) => BinaryPrimitives.ReadUInt16BigEndian(file.AsSpan(at));

    private int U32(int at) => BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(at));

    private Dictionary<string, (int, int)> FindFace(string wanted)
    {
        if (!file.AsSpan().StartsWith("ttcf"u8))
            throw new InvalidDataException("the font is no collection");
        for (var i = 0; i < U32(8); i++)
        {
            // This and the table offsets count from the start of the file, not of the face, so
            // faces may point to the same tables.
            var start = U32(12 + 4 * i);
            var found = new Dictionary<string, (int Start, int Length)>();
            for (var t = start + 12; t < start + 12 + 16 * U16(start + 4); t += 16)
                found[Encoding.ASCII.GetString(file, t, 4)] = (U32(t + 8), U32(t + 12));
            if (HasName(found["name"].Start, wanted))
                return found;
        }
        throw new InvalidDataException($"the font has no face \"{wanted}\"");
    }

    private bool HasName(int names, string wanted)
    {
        var text = Encoding.BigEndianUnicode.GetBytes(wanted);
        for (var i = 0; i < U16(names + 2); i++)
        {
            var at = names + 6 + 12 * i;
            // The full name (4), in the records of the platform that writes UTF-16 (3).
            if (U16(at) == 3 && U16(at + 6) == 4 && file.AsSpan(names + U16(names + 4) + U16(at + 10), U16(at + 8)).SequenceEqual(text))
                return true;
        }
        return false;
    }

    private IEnumerable<(int Character, int Glyph)> ReadCharacters()
    {
        var cmap = tables["cmap"].Start;
        for (var i = 0; i < U16(cmap + 2); i++)
        {
            var at = cmap + U32(cmap + 4 + 8 * i + 4);
            // Reads only the first map of format 12, which holds runs of 32-bit characters. A face
            // without one yields nothing.
            if (U16(at) != 12)
                continue;
            // A run is its first character, its last and the first one's glyph: 65, 67, 34 gives
            // glyphs 34, 35 and 36.
            for (var group = at + 16; group < at + 16 + 12 * U32(at + 12); group += 12)
                for (var c = U32(group); c <= U32(group + 4); c++)
                    yield return (c, U32(group + 8) + c - U32(group));
            yield break;
        }
    }

    private byte[] WriteCharacters()
    {
        var groups = new List<(int First, int Last, int Glyph)>();
        // A run grows only while character and glyph both rise by one: 65 to 34, 66 to 35 and 67
        // to 40 become (65, 66, 34) and (67, 67, 40).
        foreach (var (character, glyph) in glyphs)
            if (groups.Count > 0 && groups[^1] is var last && last.Last + 1 == character && last.Glyph + character - last.First == glyph)
                groups[^1] = last with { Last = character };
            else
                groups.Add((character, character, glyph));

        // One map for platform 3, encoding 10, starting at byte 12 in format 12. Its length counts
        // from there: two runs make 16 + 24 = 40 bytes.
        var table = new List<int> { 0x00000001, 0x0003000a, 12, 0x000c0000, 16 + 12 * groups.Count, 0, groups.Count };
        foreach (var (first, last, glyph) in groups)
            table.AddRange([first, last, glyph]);
        var bytes = new byte[table.Count * 4];
        for (var i = 0; i < table.Count; i++)
            BinaryPrimitives.WriteInt32BigEndian(bytes.AsSpan(4 * i), table[i]);
        return bytes;
    }
}
