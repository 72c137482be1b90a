/*
 * Checks how text becomes lines and corners, how it is measured, and how texts survive when the
 * shared glyph atlas begins anew. Layout tests call Generate on a TextLayout with variations of
 * one settings value, then read its Vertices and Lines. Others put Text components on the
 * fixture's canvas and run Frames. Vertices hold four corners for each char of the source string,
 * markup included, so index i * 4 leads from a char to its picture. Font.Default and GlyphAtlas
 * are static, and the shared collection keeps these tests from running beside others of it.
 */
using System.Numerics;
using Stage;
using Tests.Playing;

namespace Tests.Stage.UI;

[Collection("stage")]
public sealed class TextTests : UIFixture
{
    /// <summary>
    /// The area is centred on the origin and y grows upwards, so both axes run from -100 to 100.
    /// Tests vary it by "with", which makes a changed copy and leaves this one as it is.
    /// </summary>
    private static readonly TextSettings plain = new() { Font = Font.Default, Size = 20, Area = new Rect(-100, -100, 200, 200) };

    /// <summary>
    /// Corners are counted by UTF-16 chars, not by visible letters: the cow is a surrogate pair and
    /// takes eight, the empty text none. Tags, line breaks and chars that were cut off keep their
    /// corners too, or i * 4 would point at the wrong char.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("Harvest")]
    [InlineData("a b\n\nc")]
    [InlineData("<color=#ff0000>red</color> <size=40>large</size> <b>bold</b> [00ff00]green[-]")]
    [InlineData("<quad width=1.50>x<unknown></color>")]
    [InlineData("收获小麦，喂养动物。Harvest the wheat 🐄 and feed them")]
    [InlineData("a very long text that does not fit the rectangle at all and is cut off at its end: a very long text that does not fit the rectangle at all and is cut off at its end: a very long text that does not fit the rectangle at all and is cut off at its end")]
    public void Every_character_has_four_corners(string text)
    {
        // Zero and a negative width leave no room for a single letter; cutting must still not
        // shorten the array.
        foreach (var width in (float[])[200, 0, -5])
        {
            var layout = new TextLayout();
            layout.Generate(text, plain with { Truncates = true, Area = new Rect(0, 0, width, 200) });
            Assert.Equal(text.Length * 4, layout.Vertices.Length);
        }
    }

    [Fact]
    public void Corners_go_round_from_the_upper_left_and_markup_has_no_size()
    {
        var layout = new TextLayout();
        layout.Generate("<b>H</b>", plain);
        // "<b>" takes chars 0 to 2, so H is char 3 and owns corners 12 to 15. Corners 0 and 2 are
        // opposite ones of the "<": when they coincide, the tag has no size.
        var corners = layout.Vertices;
        Assert.Equal(corners[0].Position, corners[2].Position);
        var (upperLeft, upperRight, lowerRight, lowerLeft) = (corners[12].Position, corners[13].Position, corners[14].Position, corners[15].Position);
        Assert.True(upperLeft.X < upperRight.X && upperLeft.Y == upperRight.Y);
        Assert.True(lowerRight.Y < upperRight.Y && lowerRight.X == upperRight.X);
        Assert.True(lowerLeft.X == upperLeft.X && lowerLeft.Y == lowerRight.Y);
    }

    [Fact]
    public void A_font_that_was_read_into_memory_keeps_its_own_copy()
    {
        var path = InstalledFonts.Find("NotoSansCJK-Regular.ttc")!;
        using var onDisk = new Kerning(path, 0);
        using var inMemory = new Kerning(File.ReadAllBytes(path), 0);
        // Gives freed memory back to the system: whoever still reads it fails.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);

        // A and V lean into each other, so the pair must move closer. This also keeps the next
        // comparison from passing on two zeros.
        Assert.True(onDisk.Between('A', 'V') < 0);
        Assert.Equal(onDisk.Between('A', 'V'), inMemory.Between('A', 'V'));
    }

    [Fact]
    public void A_quad_tag_is_as_high_as_the_letters_and_as_wide_as_it_says()
    {
        var layout = new TextLayout();
        layout.Generate("a<size=30><quad width=2.00></size>b", plain);
        // "a" is char 0 and "<size=30>" fills chars 1 to 9, so the quad tag begins at char 10. Its
        // whole picture hangs on the corners of that first char.
        const int quad = 10 * 4;
        // Upper right minus lower left gives width and height at once: 2.00 times the size 30 is
        // 60, and the height is 30.
        var size = layout.Vertices[quad + 1].Position - layout.Vertices[quad + 3].Position;
        Assert.Equal(60, size.X, 3);
        Assert.Equal(30, size.Y, 3);
        // The fourth corner from the end is the upper left one of "b", which may not begin before
        // the quad ends.
        Assert.True(layout.Vertices[^4].Position.X >= layout.Vertices[quad + 1].Position.X);
    }

    /// <summary>
    /// The space or line break at which a line ends belongs to that line, so the expected pieces
    /// joined together give the whole text again. Chinese may break between any two of the signs
    /// here: nine squares of 20 units make 180 and fit into 181, a tenth does not.
    /// </summary>
    [Theory]
    [InlineData("Words are never torn apart while they fit", new[] { "Words are never ", "torn apart while ", "they fit" })]
    [InlineData("Donaudampfschifffahrtsgesellschaft", null)]
    [InlineData("收获小麦喂养动物收获小麦。喂养", new[] { "收获小麦喂养动物收", "获小麦。喂养" })]
    [InlineData("收获小麦喂养动物收获。喂养", new[] { "收获小麦喂养动物收", "获。喂养" })]
    [InlineData("a\nb", new[] { "a\n", "b" })]
    public void Lines_end_where_a_reader_expects_it(string text, string[]? expected)
    {
        var layout = new TextLayout();
        layout.Generate(text, plain with { Area = new Rect(0, 0, 181, 100) });
        // Null stands for a word longer than a line. It has to be broken somewhere, but the place
        // is left open.
        if (expected is null)
            Assert.True(layout.Lines.Count > 1);
        else
            Assert.Equal(expected, layout.Lines.Select(line => text[line.Start..line.End]));
        Assert.All(layout.Lines, line => Assert.True(line.Width <= 181));
    }

    /// <summary>
    /// A line of size 20 is 24 units high, so a height of 30 holds one line and 50 holds two. The
    /// ellipsis takes the corners of the first char that is not shown. In the Chinese row 140 units
    /// hold seven squares, two lines fourteen: thirteen signs and the ellipsis. A line break at the
    /// very end hides nothing, so "Margaret\n" counts as shown in full and gets no ellipsis.
    /// </summary>
    [Theory]
    [InlineData("Ann", false, 30, "Ann")]
    [InlineData("Margaret Hammond", false, 30, "Margaret Ha")]
    [InlineData("Margaret Hammond", true, 30, "Margaret Ha")]
    [InlineData("Margaret Hammond", true, 50, "Margaret Hammond")]
    [InlineData("Margaret \nHammond", true, 30, "Margaret")]
    [InlineData("Margaret\n", true, 30, "Margaret\n")]
    [InlineData("春风十里稻花香满西山下的小农场家", true, 50, "春风十里稻花香满西山下的小")]
    public void A_text_that_does_not_fit_ends_with_an_ellipsis(string text, bool wraps, float height, string shown)
    {
        var layout = new TextLayout();
        layout.Generate(text, plain with { Area = new Rect(0, 0, 140, height), Wraps = wraps, Truncates = true });

        Assert.Equal(shown, text[..layout.Lines[^1].ShownEnd]);
        Assert.All(layout.Lines, static line => Assert.InRange(line.Width, 1, 140));
        // Goes over the corners of hidden chars and of the ellipsis as well, with one unit of
        // tolerance on either side.
        foreach (var corner in layout.Vertices)
            Assert.InRange(corner.Position.X, -1, 141);
        // The ellipsis has a picture, and nothing behind it has one.
        for (var i = layout.Lines[^1].ShownEnd; i < text.Length; i++)
            Assert.Equal(i == layout.Lines[^1].ShownEnd, layout.Vertices[i * 4].Uv.X != layout.Vertices[i * 4 + 1].Uv.X);
    }

    [Theory]
    [InlineData(Alignment.UpperLeft, -100, 100)]
    [InlineData(Alignment.MiddleCenter, 0, 0)]
    [InlineData(Alignment.LowerRight, 100, -100)]
    public void A_text_stands_where_its_alignment_says(Alignment alignment, float x, float y)
    {
        var layout = new TextLayout();
        layout.Generate("HHH", plain with { Alignment = alignment });
        // Both start far outside the area, on the wrong side, so the first corner replaces them.
        var (min, max) = (new Vector3(999), new Vector3(-999));
        foreach (var corner in layout.Vertices)
            (min, max) = (Vector3.Min(min, corner.Position), Vector3.Max(max, corner.Position));
        if (alignment == Alignment.MiddleCenter)
            Assert.True(Vector3.Distance((min + max) / 2, Vector3.Zero) < 1.01f, $"{min} {max}");
        Assert.True(min.X >= -100 && max.X <= 101 && min.Y >= -100 && max.Y <= 100);
        // These two lines are implications: only LowerRight has x above 0 and y below 0, so it
        // alone must reach close to the right and the lower edge.
        Assert.True(x <= 0 || max.X > 95);
        Assert.True(y >= 0 || min.Y < -90);
    }

    [Fact]
    public void Preferred_sizes_are_those_at_which_everything_fits()
    {
        var text = Add<Text>(Root, "text", 0, 0, 100, 20);
        text.Content = "To market, to market";
        text.FontSize = 20;
        var oneLine = text.PreferredWidth;
        // The box is only 100 wide, so a text of at least 150 has to wrap. That gives the 48
        // below, two lines of 24; at its native size it is one line again.
        Assert.InRange(oneLine, 150, 250);
        Assert.Equal(48, text.PreferredHeight, 3);
        text.SetNativeSize();
        Assert.Equal(24, text.PreferredHeight, 3);
    }

    [Fact]
    public void A_touch_on_any_line_of_a_word_finds_its_characters()
    {
        const string text = "Ask the harbour master about it";
        var layout = new TextLayout();
        layout.Generate(text, plain with { Area = new Rect(0, 0, 130, 100) });
        Assert.True(layout.Lines.Count > 1);
        for (var i = 0; i < text.Length; i++)
        {
            var (upperLeft, lowerRight) = (layout.Vertices[i * 4].Position, layout.Vertices[i * 4 + 2].Position);
            // Corners 0 and 2 lie opposite each other, so their mean is the middle of the letter.
            var middle = new Vector2(upperLeft.X + lowerRight.X, upperLeft.Y + lowerRight.Y) / 2;
            if (text[i] != ' ')
                Assert.Equal(i, layout.CharacterAt(middle));
        }
        // The lower right end of the area, where no letter stands: -1 means that nothing was hit.
        Assert.Equal(-1, layout.CharacterAt(new Vector2(129, 1)));
    }

    [Fact]
    public void Texts_stay_readable_when_the_glyphs_need_more_room()
    {
        var first = Add<Text>(Root, "first");
        first.Content = "H";
        Frames();
        // Returns right after the frames in which the atlas changed, so the text must have got its
        // new place within them.
        FillAtlas(300, 50);

        AssertReadable(first);
    }

    [Fact]
    public void Texts_stay_readable_when_somebody_only_measures_a_text_that_needs_new_glyphs()
    {
        var first = Add<Text>(Root, "first");
        var inner = Add<Text>(Add<Canvas>(Root, "inner"), "second");
        (first.Content, inner.Content) = ("H", "H");
        Frames();
        var version = GlyphAtlas.Version;
        var measure = new TextLayout();
        // Generate asks for glyphs outside of a frame. Each round takes a letter not measured
        // before, until the atlas begins anew behind the back of both texts; the frames after it
        // must refresh the outer and the inner canvas.
        for (var character = '\u4e00'; version == GlyphAtlas.Version; character++)
            measure.Generate($"{character}", plain with { Size = 300 });
        Frames();

        AssertReadable(first);
        AssertReadable(inner);
    }

    [Fact]
    public void Glyphs_that_come_and_go_over_minutes_need_no_more_room()
    {
        Frames(10_000);
        var size = GlyphAtlas.Size;

        // Shows one new letter at a time and returns only when the version changes. The atlas has
        // then begun anew, and an equal size shows that old room was used again.
        FillAtlas(200, 1);

        Assert.Equal(size, GlyphAtlas.Size);
    }

    [Fact]
    public void A_file_that_is_no_font_is_refused_by_its_name() =>
        Assert.Contains("notes.ttf", Assert.Throws<InvalidDataException>(() => new Font([1, 2, 3, 4], "notes.ttf")).Message);

    [Fact]
    public void Letters_that_the_games_own_font_lacks_are_those_of_the_machine()
    {
        var usual = Font.Default;
        var own = (Font)Bundle.OpenNow(Path.Combine(BuiltGame.Content, "packaged", BuiltIn.FileName)).LoadNow("game", typeof(Font))!;
        // The default is replaced so that the fonts under test are also the default while they
        // look up glyphs. It is shared by the whole process, hence it is put back at the end.
        Font.Default = own;
        // The cow is asked for but not expected: a glyph id above 0 means that a letter was found.
        // Runes are needed because the cow takes two chars.
        foreach (var font in (Font[])[own, own.Bold!])
            Assert.Equal("謝玥Пр안", string.Concat("謝玥Пр안\U0001f404".EnumerateRunes().Where(letter => font.Glyph(letter.Value).Id > 0)));
        Font.Default = usual;
    }

    [Theory]
    [InlineData("don’t", "dont", 0.1f, 0.4f)]
    [InlineData("a <b>“</b><b>b", "a <b></b><b>b", 0.2f, 0.6f)]
    [InlineData("他说“好”", "他说好", 1.9f, 2.1f)]
    public void Quotes_take_a_little_room_between_letters_and_a_whole_square_in_Chinese(string text, string without, float least, float most)
    {
        // The same text with and without quotes differs only by their room, and dividing by the
        // size gives it in squares: two Chinese quotes make about 2. In the second row tags stand
        // between the quote and its neighbours.
        var layout = new TextLayout();
        Assert.InRange((layout.PreferredWidth(text, plain) - layout.PreferredWidth(without, plain)) / plain.Size, least, most);
    }

    [Fact]
    public void Pairs_of_letters_are_kerned()
    {
        var layout = new TextLayout();
        // Both texts have three A and three V, so only the pairs can differ: five mixed ones in
        // the first, one in the second.
        Assert.True(layout.PreferredWidth("AVAVAV", plain) < layout.PreferredWidth("AAAVVV", plain) - 1);
    }

    /// <summary>The letter's place in the picture is filled with the letter.</summary>
    private static void AssertReadable(Text letter)
    {
        // The mean of two opposite corners is the middle of the picture, scaled from 0..1 to
        // pixels. The letter has to have ink there, as H has in its crossbar.
        var middle = (letter.Vertices[0].Uv + letter.Vertices[2].Uv) / 2 * GlyphAtlas.Size;
        // Four bytes make a pixel and the last is its opacity. A place since cleared or given to
        // another glyph would mostly fail here.
        Assert.InRange(GlyphAtlas.Texture.Pixels![((int)middle.Y * GlyphAtlas.Size + (int)middle.X) * 4 + 3], 100, 255);
    }

    /// <summary>Shows ever new letters until the atlas begins anew.</summary>
    private void FillAtlas(int fontSize, int atOnce)
    {
        var version = GlyphAtlas.Version;
        var many = Add<Text>(Root, "many", 0, 0, 700, 1200);
        many.FontSize = fontSize;
        // Steps by as many letters as are shown, so no round repeats one: with 50 at once the
        // second begins at U+4E32. The frames inside the loop are what brings the glyphs into the
        // atlas.
        for (var character = '\u4e00'; version == GlyphAtlas.Version; character += (char)atOnce)
        {
            many.Content = string.Concat(Enumerable.Range(character, atOnce).Select(c => (char)c));
            Frames();
        }
    }
}
