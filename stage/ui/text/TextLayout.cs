using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage;

/// <summary>Turns a text into lines and into four corners for every one of its characters.</summary>
/// <remarks>
/// The corners of character i stand at 4 i: upper left, upper right, lower right, lower left. Blanks and markup have them too, all in one point.
/// The first character of a tag <c>&lt;quad width=R&gt;</c> gets a rectangle as high as the letters' size and R times as wide; nothing is drawn there.
/// </remarks>
public sealed class TextLayout
{
    private readonly List<UIVertex> vertices = [];
    private readonly List<TextLine> lines = [];
    private readonly Stack<TextStyle> styles = [];
    private TextCharacter[] characters = [];
    private string text = "";
    private TextSettings settings;
    private bool isRead, isPlaced;
    private int atlasVersion;

    public ReadOnlySpan<UIVertex> Vertices => CollectionsMarshal.AsSpan(vertices);

    public IReadOnlyList<TextLine> Lines => lines;

    /// <summary>Lays out a text; nothing happens when text and settings are those of the last time.</summary>
    public void Generate(string text, in TextSettings settings)
    {
        Read(text, settings);
        if (isPlaced && this.settings == settings && atlasVersion == GlyphAtlas.Version)
            return;
        this.settings = settings;
        Wrap(settings.Wraps ? settings.Area.Width : float.PositiveInfinity);
        if (settings.Truncates)
            Truncate();
        PlaceLines();
        // The atlas may have to start anew while the last glyphs come in.
        do
        {
            atlasVersion = GlyphAtlas.Version;
            PlaceCharacters();
        }
        while (atlasVersion != GlyphAtlas.Version);
        isPlaced = true;
    }

    /// <summary>The width of the longest line when none is wrapped.</summary>
    public float PreferredWidth(string text, in TextSettings settings)
    {
        Read(text, settings);
        Wrap(float.PositiveInfinity);
        isPlaced = false;
        var width = 0f;
        foreach (var line in lines)
            width = Math.Max(width, line.Width);
        return width;
    }

    /// <summary>The height of all lines at the width of the settings' area.</summary>
    public float PreferredHeight(string text, in TextSettings settings)
    {
        Read(text, settings);
        Wrap(settings.Wraps ? settings.Area.Width : float.PositiveInfinity);
        isPlaced = false;
        return HeightOf(lines.Count, settings.LineSpacing);
    }

    /// <summary>Where a caret in front of a character stands, at the foot of its line; the number of characters stands for the end.</summary>
    public Vector2 CaretAt(int index)
    {
        var line = lines[LineOf(index)];
        var x = index < line.End ? characters[index].X
            : line.End > line.Start ? characters[line.End - 1].X + characters[line.End - 1].Advance : 0;
        return new Vector2(line.Left + x, line.Top - line.Height);
    }

    /// <summary>The number of the line that holds a character.</summary>
    public int LineOf(int index)
    {
        var line = lines.Count - 1;
        while (line > 0 && index < lines[line].Start)
            line--;
        return line;
    }

    /// <summary>The character in front of which a caret comes closest to a point.</summary>
    public int IndexAt(Vector2 point)
    {
        var number = 0;
        while (number < lines.Count - 1 && point.Y < lines[number].Top - lines[number].Height)
            number++;
        var line = lines[number];
        for (var i = line.Start; i < line.End; i++)
        {
            ref var character = ref characters[i];
            if (character.Kind == TextCharacterKind.LineBreak || (character.Kind != TextCharacterKind.Hidden && point.X - line.Left < character.X + character.Advance / 2))
                return i;
        }
        return line.End;
    }

    /// <summary>The character that a touch at a point means; -1 beside the text.</summary>
    public int CharacterAt(Vector2 point)
    {
        foreach (var line in lines)
        {
            if (point.Y > line.Top || point.Y < line.Top - line.Height)
                continue;
            for (var i = line.Start; i < line.ShownEnd; i++)
                if (characters[i].Advance > 0 && point.X >= line.Left + characters[i].X && point.X < line.Left + characters[i].X + characters[i].Advance)
                    return i;
        }
        return -1;
    }

    /// <summary>Finds out what every character is and how wide.</summary>
    private void Read(string next, in TextSettings with)
    {
        if (isRead && text == next && settings.Font == with.Font && settings.Size == with.Size && settings.IsBold == with.IsBold
            && settings.Color == with.Color && settings.IsRich == with.IsRich)
            return;
        (text, settings, isRead, isPlaced) = (next, with, true, false);
        if (characters.Length < next.Length)
            characters = new TextCharacter[Math.Max(next.Length, characters.Length * 2)];

        styles.Clear();
        var markup = new TextMarkup(next, with, styles);
        var font = with.Font;
        // The letter before in the same style, with which the next one forms a pair.
        var (before, beforeSize) = (0, 0f);
        for (var i = 0; i < next.Length; i++)
        {
            if (with.IsRich && markup.Read(i) is > 0 and var length)
            {
                for (var end = i + length; i < end; i++)
                    characters[i] = new TextCharacter { Color = markup.Style.Color, Size = markup.Style.Size };
                i--;
                if (markup.QuadRatio > 0)
                {
                    ref var quad = ref characters[i - length + 1];
                    (quad.Kind, quad.Advance, before) = (TextCharacterKind.Quad, markup.QuadRatio * quad.Size, 0);
                }
                continue;
            }

            var style = markup.Style;
            ref var character = ref characters[i];
            character = new TextCharacter { Color = style.Color, Size = style.Size };
            if (next[i] is '\n' or '\r')
            {
                character.Kind = next[i] == '\n' ? TextCharacterKind.LineBreak : TextCharacterKind.Hidden;
                before = 0;
                continue;
            }
            if (char.IsLowSurrogate(next[i]) && i > 0 && char.IsHighSurrogate(next[i - 1]))
                continue;

            var code = char.IsHighSurrogate(next[i]) && i + 1 < next.Length && char.IsLowSurrogate(next[i + 1]) ? char.ConvertToUtf32(next[i], next[i + 1]) : next[i];
            var face = style.IsBold && font.Bold is { IsDestroyed: false } bold ? bold : font;
            character.Kind = code is ' ' or '\t' or 0xa0 or 0x3000 or 0x200b ? TextCharacterKind.Blank : TextCharacterKind.Glyph;
            character.Glyph = face.Glyph(code == '\t' ? ' ' : code);
            // A letter that the bold design has borrowed is a plain one.
            character.IsThick = style.IsBold && character.Glyph.Font != font.Bold;
            character.Advance = character.Glyph.Advance * (code == '\t' ? 4 : code == 0x200b ? 0 : 1) * style.Size;
            if (before != 0 && beforeSize == style.Size)
            {
                character.Offset.X = face.Kern(before, code) * style.Size;
                character.Advance += character.Offset.X;
            }
            if (character.Glyph.Advance > 0.9f && LineBreaks.IsWesternPunctuation(next, i, before))
                Narrow(ref character, code);
            (before, beforeSize) = (code, style.Size);
        }
    }

    /// <summary>Fonts for Chinese draw quotes and dots as wide as an ideograph; between letters they take the room of their ink, and dots stand on the line.</summary>
    private static void Narrow(ref TextCharacter character, int code)
    {
        const float gap = 0.05f;
        var ink = character.Glyph.Font.Ink(character.Glyph.Id);
        character.Offset = new Vector2(gap - ink.MinX, code == '…' ? -ink.MinY : 0) * character.Size;
        character.Advance = (ink.Width + 2 * gap) * character.Size;
    }

    /// <summary>Breaks the text into lines and sets every character's distance from the start of its line.</summary>
    private void Wrap(float width)
    {
        lines.Clear();
        var (start, x, inkEnd) = (0, 0f, 0f);
        // The last place at which this line may end, and how wide it is up to there.
        var (breakAt, breakWidth) = (-1, 0f);
        var lastSeen = '\0';
        for (var i = 0; i < text.Length; i++)
        {
            ref var character = ref characters[i];
            if (character.Kind == TextCharacterKind.Hidden)
            {
                character.X = x;
                continue;
            }
            if (character.Kind == TextCharacterKind.LineBreak)
            {
                character.X = x;
                AddLine(start, i + 1, inkEnd);
                (start, x, inkEnd, breakAt, lastSeen) = (i + 1, 0, 0, -1, '\0');
                continue;
            }
            // A picture between letters parts them as an ideograph does.
            var seen = character.Kind == TextCharacterKind.Quad ? '\u4e00' : text[i];
            if (lastSeen != '\0' && LineBreaks.Allows(lastSeen, seen))
                (breakAt, breakWidth) = (i, inkEnd);
            if (character.Kind != TextCharacterKind.Blank && x + character.Advance > width + 0.01f && lastSeen != '\0')
            {
                // Go on after the last place for a break; a word wider than the line is cut where it must be.
                var next = breakAt > start ? breakAt : i;
                AddLine(start, next, breakAt > start ? breakWidth : inkEnd);
                (start, x, inkEnd, breakAt, lastSeen) = (next, 0, 0, -1, '\0');
                i = next - 1;
                continue;
            }
            character.X = x;
            x += character.Advance;
            if (character.Kind != TextCharacterKind.Blank)
                inkEnd = x;
            lastSeen = seen;
        }
        AddLine(start, text.Length, inkEnd);
    }

    private void AddLine(int start, int end, float width)
    {
        var size = 0f;
        for (var i = start; i < end; i++)
            if (characters[i].Kind is TextCharacterKind.Glyph or TextCharacterKind.Quad)
                size = Math.Max(size, characters[i].Size);
        if (size == 0)
            size = start < text.Length ? characters[start].Size : settings.Size;
        lines.Add(new TextLine(start, end, end, width, TextSettings.LineHeight(size), 0, 0));
    }

    /// <summary>Leaves out the lines that are too low, and ends those that are too wide with an ellipsis.</summary>
    private void Truncate()
    {
        // A rectangle may be smaller than its margins, and an empty line fits everywhere.
        var (width, height) = (Math.Max(settings.Area.Width, 0), settings.Area.Height);
        var count = lines.Count;
        while (count > 1 && HeightOf(count, settings.LineSpacing) > height + 0.5f)
            count--;
        if (count < lines.Count)
        {
            // What is left out belongs to the last line, which shows as much of it as has room.
            var isBlank = text.AsSpan(lines[count].Start).IsWhiteSpace();
            lines.RemoveRange(count, lines.Count - count);
            lines[^1] = lines[^1] with { End = text.Length, ShownEnd = text.Length, Width = isBlank ? lines[^1].Width : float.PositiveInfinity };
        }
        for (var i = 0; i < count; i++)
            if (lines[i].Width > width + 0.01f)
                lines[i] = Shorten(lines[i], width);
    }

    /// <summary>As much of a line as has room beside an ellipsis.</summary>
    private TextLine Shorten(TextLine line, float width)
    {
        var x = 0f;
        var end = line.Start;
        for (; end < line.End && characters[end].Kind != TextCharacterKind.LineBreak; end++)
        {
            if (x + characters[end].Advance + Ellipsis(end).Advance > width && characters[end].Kind != TextCharacterKind.Hidden)
                break;
            characters[end].X = x;
            x += characters[end].Advance;
        }
        while (end > line.Start && characters[end - 1].Kind == TextCharacterKind.Blank)
            x = characters[--end].X;
        for (var i = end; i < line.End; i++)
            characters[i].X = x;
        return line with { ShownEnd = end, Width = x + Ellipsis(end).Advance };
    }

    /// <summary>The ellipsis that stands in place of a character.</summary>
    private TextCharacter Ellipsis(int at)
    {
        var font = settings.Font;
        var face = settings.IsBold && font.Bold is { IsDestroyed: false } bold ? bold : font;
        var ellipsis = characters[at] with { Kind = TextCharacterKind.Glyph, Glyph = face.Glyph('…'), IsThick = settings.IsBold && face == font };
        Narrow(ref ellipsis, '…');
        return ellipsis;
    }

    private float HeightOf(int count, float spacing)
    {
        var height = 0f;
        for (var i = 0; i < count; i++)
            height += lines[i].Height * (i < count - 1 ? spacing : 1);
        return height;
    }

    private void PlaceLines()
    {
        var area = settings.Area;
        var share = settings.Alignment.Shares();
        var top = area.MaxY - (area.Height - HeightOf(lines.Count, settings.LineSpacing)) * share.Y;
        for (var i = 0; i < lines.Count; i++)
        {
            var line = lines[i];
            lines[i] = line with { Top = top, Left = area.MinX + (area.Width - line.Width) * share.X };
            top -= line.Height * settings.LineSpacing;
        }
    }

    private void PlaceCharacters()
    {
        vertices.Clear();
        vertices.EnsureCapacity(text.Length * 4);
        var scale = settings.Scale;
        var atlas = (float)GlyphAtlas.Size;
        for (var number = 0; number < lines.Count; number++)
        {
            var line = lines[number];
            var size = line.Height / TextSettings.LineHeight(1);
            var baseline = MathF.Round((line.Top - line.Height / 2 - settings.Font.CapHeight * size / 2) * scale);
            for (var i = line.Start; i < line.End; i++)
            {
                var character = i == line.ShownEnd ? Ellipsis(i) : characters[i];
                var x = line.Left + character.X + character.Offset.X;
                if (i <= line.ShownEnd && character.Kind == TextCharacterKind.Glyph && PlaceGlyph(character, x * scale, baseline, scale, atlas))
                    continue;
                var foot = baseline / scale;
                if (i <= line.ShownEnd && character.Kind == TextCharacterKind.Quad)
                {
                    // As high as the letters' size, with its middle at that of the capitals.
                    foot -= (1 - settings.Font.CapHeight) * character.Size / 2;
                    AddCorners(x, foot, x + character.Advance, foot + character.Size, default, character.Color);
                }
                else
                    AddCorners(x, foot, x, foot, default, character.Color);
            }
        }
    }

    private bool PlaceGlyph(in TextCharacter character, float x, float baseline, float scale, float atlas)
    {
        baseline += MathF.Round(character.Offset.Y * scale);
        // In quarters of a pixel, so that letters stand evenly and yet have sharp edges.
        var quarters = (int)MathF.Round(x * 4);
        var key = new GlyphKey(character.Glyph.Font, character.Glyph.Id, Math.Max(1, (int)MathF.Round(character.Size * scale * 64)), (byte)(quarters & 3), character.IsThick);
        var picture = GlyphAtlas.Find(key);
        if (picture.Width == 0)
            return false;
        var left = (quarters >> 2) + picture.Left;
        var bottom = baseline + picture.Bottom;
        AddCorners(left / scale, bottom / scale, (left + picture.Width) / scale, (bottom + picture.Height) / scale, picture.Uv(atlas, atlas), character.Color);
        return true;
    }

    private void AddCorners(float left, float bottom, float right, float top, Vector4 uv, Color32 color)
    {
        vertices.Add(new UIVertex(new Vector3(left, top, 0), color, new Vector2(uv.X, uv.W)));
        vertices.Add(new UIVertex(new Vector3(right, top, 0), color, new Vector2(uv.Z, uv.W)));
        vertices.Add(new UIVertex(new Vector3(right, bottom, 0), color, new Vector2(uv.Z, uv.Y)));
        vertices.Add(new UIVertex(new Vector3(left, bottom, 0), color, new Vector2(uv.X, uv.Y)));
    }
}
