/*
 * Shrinks a "CFF " table without renumbering glyphs or pieces. The constructor locates the indexes
 * and each group's pieces; Trim follows the calls of the kept glyphs, blanks the pieces that were
 * not reached, writes a shorter outline index and corrects the offsets to what lies behind it.
 * Positions are all offsets into the one table array, which blanking and moving change in place.
 * The walk must therefore end before the blanking starts, and the final copy comes last.
 */
using System.Buffers.Binary;

namespace Builder.Fonts;

/// <summary>The outlines of a font with many ideographs (its "CFF " table), made smaller by leaving out glyphs.</summary>
/// <remarks>
/// Outlines call shared pieces: those of the whole font, and those of the group that a glyph belongs to. Pieces that nothing
/// calls are blanked, so that they pack to nothing.
/// </remarks>
internal sealed class Outlines
{
    /// <summary>
    /// Names of record entries. Those of two bytes, 12 and another, are joined as ReadRecord does
    /// it: 12 and 36 make 0x0c24.
    /// </summary>
    private const int Charset = 15, GlyphOutlines = 17, Private = 18, Subroutines = 19, Groups = 0x0c24, GroupOfGlyph = 0x0c25;
    private const byte EndOfOutline = 14;

    private readonly byte[] table;
    private readonly HashSet<int> glyphs;
    private readonly Dictionary<int, (int Value, int At, int Size)> top;
    private readonly (int Start, int End)[] outlines, shared, groups;
    private readonly (int Start, int End)[][] pieces;
    /// <summary>
    /// Start offsets in the table, so that one set serves the shared pieces and those of all
    /// groups.
    /// </summary>
    private readonly HashSet<int> called = [];
    private readonly int outlinesEnd;

    public Outlines(byte[] table, IEnumerable<int> glyphs)
    {
        (this.table, this.glyphs) = (table, [.. glyphs]);
        // Four indexes follow each other without offsets of their own, so each must be read to
        // learn where the next begins. The third byte of the table is the length of its header.
        ReadIndex(table[2], out var names);
        var topRecord = ReadIndex(names, out var tops)[0];
        ReadIndex(tops, out var strings);
        shared = ReadIndex(strings, out _);
        top = ReadRecord(topRecord);
        outlines = ReadIndex(top[GlyphOutlines].Value, out outlinesEnd);
        groups = ReadIndex(top[Groups].Value, out _);
        pieces = new (int, int)[groups.Length][];
        for (var i = 0; i < groups.Length; i++)
        {
            var place = PrivatePlace(i);
            var record = ReadRecord((place.Value, place.Value + place.Length));
            // The offset to a group's pieces counts from the start of its private record, not of
            // the table. A group without the entry has no pieces.
            pieces[i] = record.TryGetValue(Subroutines, out var offset) ? ReadIndex(place.Value + offset.Value, out _) : [];
        }
    }

    /// <summary>
    /// Call it once: the private offsets are read afresh from the table, so a second call would
    /// shift them again.
    /// </summary>
    public byte[] Trim()
    {
        // These two offsets are not corrected later, so what they point to must lie before the
        // outlines, where nothing moves.
        if (top[Charset].Value > top[GlyphOutlines].Value || top[GroupOfGlyph].Value > top[GlyphOutlines].Value)
            throw new InvalidDataException("the font's outlines are ordered in a way that is not known");
        foreach (var glyph in glyphs)
            Follow(outlines[glyph], pieces[GroupOf(glyph)], [], 0);
        // Blanking keeps the lengths, so the offsets and the numbers by which pieces are called
        // stay valid.
        Blank(shared);
        foreach (var group in pieces)
            Blank(group);

        var trimmed = WriteOutlines();
        // Negative when the index shrinks: from 1000 bytes to 400 it is -600, and an offset of
        // 5000 becomes 4400.
        var shift = trimmed.Length - (outlinesEnd - top[GlyphOutlines].Value);
        // All that stands behind the outlines moves.
        Move(top[Groups], shift);
        for (var i = 0; i < groups.Length; i++)
            Move(PrivatePlace(i).Offset, shift);
        return [.. table.AsSpan(0, top[GlyphOutlines].Value), .. trimmed, .. table.AsSpan(outlinesEnd)];
    }

    private byte[] WriteOutlines()
    {
        var stream = new MemoryStream();
        // The index starts with the count of glyphs and the bytes in an offset. Three bytes reach
        // up to 16,777,215.
        stream.Write([(byte)(outlines.Length >> 8), (byte)outlines.Length, 3]);
        var at = 1;
        // Writes one offset more than there are glyphs, the last marking the end. Lengths of 40, a
        // dropped glyph and 25 give 1, 41, 42 and 67.
        for (var i = 0; i <= outlines.Length; i++)
        {
            stream.Write([(byte)(at >> 16), (byte)(at >> 8), (byte)at]);
            if (i < outlines.Length)
                at += glyphs.Contains(i) ? outlines[i].End - outlines[i].Start : 1;
        }
        // Must choose as the loop above did. A dropped glyph still gets a valid, empty outline of
        // one byte.
        for (var i = 0; i < outlines.Length; i++)
            stream.Write(glyphs.Contains(i) ? table.AsSpan(outlines[i].Start..outlines[i].End) : [EndOfOutline]);
        return stream.ToArray();
    }

    private void Blank((int Start, int End)[] index)
    {
        foreach (var (start, end) in index)
            if (!called.Contains(start))
                table.AsSpan(start..end).Clear();
    }

    private void Move((int Value, int At, int Size) number, int shift)
    {
        // Only the form of a mark and four bytes takes any new value without changing the length
        // of the record.
        if (number.Size != 5)
            throw new InvalidDataException("the font's outlines have an offset that cannot be moved");
        BinaryPrimitives.WriteInt32BigEndian(table.AsSpan(number.At + 1), number.Value + shift);
    }

    private (int Value, int Length, (int, int, int) Offset) PrivatePlace(int group)
    {
        // A size and an offset: the record keeps the last number of each entry, the size stands before it.
        var offset = ReadRecord(groups[group])[Private];
        var size = ReadNumber(table, groups[group], offset.At);
        return (offset.Value, size, offset);
    }

    private int ReadNumber(byte[] bytes, (int Start, int End) record, int before)
    {
        var value = 0;
        // Steps over numbers and commands up to the given place; the value left is that of the
        // number directly before it.
        for (var at = record.Start; at < before;)
            at += Number(bytes, at, out value) is > 0 and var size ? size : bytes[at] == 12 ? 2 : 1;
        return value;
    }

    private int GroupOf(int glyph)
    {
        var at = top[GroupOfGlyph].Value;
        // Kind 0 lists one byte for each glyph. Otherwise there are ranges of a first glyph and a
        // group, closed by an end number.
        if (table[at] == 0)
            return table[at + 1 + glyph];
        var count = U16(at + 1);
        // A range ends where the next begins. With firsts 0 and 100 and the end 300, glyph 100
        // fails the first test and falls into the second range.
        for (var i = 0; i < count; i++)
            if (glyph < U16(at + 3 + 3 * (i + 1)))
                return table[at + 5 + 3 * i];
        throw new InvalidDataException("the font has a glyph without a group");
    }

    /// <summary>Walks through an outline for the pieces that it calls. Only numbers, hints and calls matter.</summary>
    private int Follow((int Start, int End) code, (int Start, int End)[] local, List<int> stack, int hints)
    {
        for (var at = code.Start; at < code.End;)
        {
            if (Number(table, at, out var value, isOutline: true) is > 0 and var size)
            {
                stack.Add(value);
                at += size;
                continue;
            }
            var command = table[at++];
            switch (command)
            {
                case 10 or 29:
                    var index = command == 10 ? local : shared;
                    // Calls are stored less a bias that depends on the count of pieces, to keep
                    // the numbers short: among 500 pieces, -107 calls piece 0.
                    var piece = index[stack[^1] + (index.Length < 1240 ? 107 : index.Length < 33900 ? 1131 : 32768)];
                    stack.RemoveAt(stack.Count - 1);
                    called.Add(piece.Start);
                    // A piece is walked on each call, even if already marked, because it can take
                    // numbers from the caller's stack and add to its hints.
                    hints = Follow(piece, local, stack, hints);
                    break;
                case 11:
                    return hints;
                case 1 or 3 or 18 or 23:
                    // A hint is a pair of numbers. An odd one in front is the glyph's width, which
                    // the division drops: 5 numbers are 2 hints.
                    hints += stack.Count / 2;
                    stack.Clear();
                    break;
                case 19 or 20:
                    // Numbers still on the stack here are hints too. The mask that follows has a
                    // bit for each hint, so 9 take 2 bytes; skipping too few would read mask bytes
                    // as commands.
                    hints += stack.Count / 2;
                    stack.Clear();
                    at += (hints + 7) / 8;
                    break;
                default:
                    at += command == 12 ? 1 : 0;
                    stack.Clear();
                    break;
            }
        }
        return hints;
    }

    /// <summary>The last number of every entry of a record, and where it stands.</summary>
    private Dictionary<int, (int Value, int At, int Size)> ReadRecord((int Start, int End) record)
    {
        var entries = new Dictionary<int, (int, int, int)>();
        var last = (0, 0, 0);
        for (var at = record.Start; at < record.End;)
        {
            if (Number(table, at, out var value) is > 0 and var size)
            {
                last = (value, at, size);
                at += size;
                continue;
            }
            // Number answered 0, so this is the entry's name, which stands behind its numbers.
            var name = table[at++] is var first && first == 12 ? 0x0c00 | table[at++] : first;
            entries[name] = last;
        }
        return entries;
    }

    /// <summary>Answers the size of the number at a place; 0 when a command stands there.</summary>
    private static int Number(byte[] from, int at, out int value, bool isOutline = false)
    {
        int first = from[at];
        value = 0;
        // Records and outlines share most forms, but 29 is a long number only in a record; in an
        // outline it is a call.
        switch (first)
        {
            case 28:
                value = BinaryPrimitives.ReadInt16BigEndian(from.AsSpan(at + 1));
                return 3;
            case 29 when !isOutline:
                value = BinaryPrimitives.ReadInt32BigEndian(from.AsSpan(at + 1));
                return 5;
            case 30 when !isOutline:
                // Decimal digits, two a byte, up to a mark.
                var size = 1;
                // Only the size matters here; the value stays 0.
                while ((from[at + size] & 15) != 15)
                    size++;
                return size + 1;
            case 255 when isOutline:
                // Sixteen bits are fraction and are dropped.
                value = BinaryPrimitives.ReadInt32BigEndian(from.AsSpan(at + 1)) >> 16;
                return 5;
            case >= 251 and <= 254:
                // Two-byte forms continue where one byte ends at 107: 247 with 0 is 108, and 251
                // with 0 is -108.
                value = -(first - 251) * 256 - from[at + 1] - 108;
                return 2;
            case >= 247 and <= 250:
                value = (first - 247) * 256 + from[at + 1] + 108;
                return 2;
            case >= 32 and <= 246:
                value = first - 139;
                return 1;
            default:
                return 0;
        }
    }

    private (int Start, int End)[] ReadIndex(int at, out int end)
    {
        var count = U16(at);
        end = at + 2;
        // An empty index is just its count, without an offset size or offsets.
        if (count == 0)
            return [];
        var size = table[at + 2];
        // One byte before the contents, because offsets count from 1. An index at 100 with two
        // items and one-byte offsets 1, 4, 9 has data at 105 and items 106 to 109 and 109 to 114.
        var data = at + 2 + (count + 1) * size;
        var items = new (int, int)[count];
        for (var i = 0; i < count; i++)
            items[i] = (data + Offset(i), data + Offset(i + 1));
        end = data + Offset(count);
        return items;

        int Offset(int i)
        {
            var value = 0;
            for (var b = 0; b < size; b++)
                value = value << 8 | table[at + 3 + i * size + b];
            return value;
        }
    }

    private int U16(int at) => BinaryPrimitives.ReadUInt16BigEndian(table.AsSpan(at));
}
