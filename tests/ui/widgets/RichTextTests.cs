/*
 * Checks how AdvancedText and ImageFont turn keys such as ":coin" into pictures and url tags into
 * underlined places that can be tapped. Most tests go through Write, which builds a text on the
 * fixture's Root, runs frames so that the layout exists, and routes link clicks into the shared
 * list taps. They then read the meshes and underlines from the text's child objects through Bounds
 * and Underlines. The fixture's coordinates start in the middle, so a text 300 wide begins at x =
 * -150.
 */
using System.Numerics;
using BrixGame;
using Stage;
using Tests.Stage.UI;

namespace Tests.UI;

[Collection("stage")]
public sealed class RichTextTests : UIFixture
{
    private readonly ImageFont pictures;
    private readonly List<string> taps = [];

    public RichTextTests()
    {
        var texture = new Texture(64, 32, new byte[64 * 32 * 4], "pictures");
        pictures = new SceneObject("font").Add<ImageFont>();
        // ":co" is also the beginning of ":coin", so the tests can tell whether the longer key
        // wins where both would fit.
        pictures.SymbolData =
        [
            new SymbolData { Value = ":coin", Sprite = new Sprite(texture, "coin") },
            new SymbolData { Value = ":co", Sprite = new Sprite(texture, "co") },
        ];
    }

    [Fact]
    public void Chinese_a_picture_and_a_wrapped_link_stand_where_they_belong()
    {
        var text = Write("收获了 :coin 金币，<url info=harbour>请到港口去看看你的货船</url>。", width: 300);
        var shown = text.Layout;

        // The picture is twice as wide as high and stands in the first line, behind three signs and a blank.
        var (min, max) = Bounds(text.SceneObject.Child("Images")!.Get<Graphic>()!);
        Assert.Equal(2, (max.X - min.X) / (max.Y - min.Y), 0.01f);
        // Three signs of 24 end at -78, and the blank behind them may take up to another 24.
        Assert.InRange(min.X, -150 + 3 * 24, -150 + 4 * 24);
        Assert.InRange((min.Y + max.Y) / 2, shown.Lines[0].Top - shown.Lines[0].Height, shown.Lines[0].Top);

        // One underline for each line of the link, below its letters.
        var lines = Underlines(text);
        Assert.Equal(2, lines.Length);
        for (var i = 0; i < lines.Length; i++)
        {
            Assert.InRange(lines[i].Rect.AnchoredPosition.Y, shown.Lines[i].Top - shown.Lines[i].Height, shown.Lines[i].Top - shown.Lines[i].Height / 2);
            // Half the width to the right and 6 up leads from the underline into the letters above
            // it.
            var middle = lines[i].Rect.AnchoredPosition + new Vector2(lines[i].Rect.Size.X / 2, 6);
            Tap(middle);
            Assert.Equal(Enumerable.Repeat("harbour", i + 1), taps);
        }

        // Beside the link the text lets touches through.
        Tap(new Vector2(-140, shown.Lines[0].Top - 10));
        // The count is still the two taps of the loop, because the tap at x = -140 hit the first
        // letters and not the link.
        Assert.Equal(2, taps.Count);
        Assert.Equal("canvas", NameAt(-140, shown.Lines[0].Top - 10));
    }

    [Theory]
    [InlineData("a:coin b", "a<quad width=2.00> b", 1)]
    [InlineData(":coin:coin", "<quad width=2.00><quad width=2.00>", 2)]
    [InlineData("a :cow :coa", "a <quad width=2.00>w <quad width=2.00>a", 2)]
    [InlineData("nothing :here", "nothing :here", 0)]
    public void Keys_give_way_to_tags_that_keep_room(string text, string expected, int count)
    {
        var info = pictures.ReplaceText(text, 0, isOnlyImage: false);

        Assert.Equal(expected, info.ReplacedText);
        Assert.Equal(count, info.Symbols.Length);
        // NowIndex counts in the replaced text: a tag is 17 signs long, so ":coin:coin" gives 0
        // and 17.
        Assert.All(info.Symbols, symbol => Assert.StartsWith("<quad", info.ReplacedText[symbol.NowIndex..]));
    }

    [Fact]
    public void A_row_of_pictures_leaves_out_what_is_none()
    {
        var text = Write(":coin:moon:coin", width: 300);
        (text.OnlyImage, text.Alignment, text.XOffset) = (true, Alignment.UpperCenter, 10);
        Frames();

        var (min, max) = Bounds(text.SceneObject.Child("Images")!.Get<Graphic>()!);
        Assert.Equal(-min.X, max.X, 0.01f);
        // Two pictures of 2 * 24 and one gap of 10 make 106; the unknown ":moon" takes neither
        // room nor a second gap.
        Assert.Equal(2 * 2 * 24 + 10, max.X - min.X, 0.01f);
        Assert.Equal(0, text.VertexCount);
    }

    [Fact]
    public void A_players_tags_are_shown_as_they_were_typed()
    {
        var text = Write($"Tom: {AdvancedText.Escape("<size=90>[ff0000]<quad width=9>")} :coin", width: 700);

        // A size tag that took effect would raise the line from 28.8 to about 108.
        Assert.Equal(1.2f * 24, text.Layout.Lines[0].Height, 0.01f);
        var (min, max) = Bounds(text.SceneObject.Child("Images")!.Get<Graphic>()!);
        Assert.Equal(2, (max.X - min.X) / (max.Y - min.Y), 0.01f);
    }

    [Fact]
    public void Shorter_texts_leave_no_underlines_of_longer_ones()
    {
        var text = Write("<url info=a>one</url> <url info=b>two</url> <url info=c>three</url>", width: 700);
        Assert.Equal(3, Underlines(text).Length);

        text.text = "only <url info=d>this</url>";
        Frames();

        var line = Assert.Single(Underlines(text));
        Tap(line.Rect.AnchoredPosition + new Vector2(5, 5));
        // Only "d" may arrive, so the links of the longer text must be gone together with their
        // underlines.
        Assert.Equal(["d"], taps);
    }

    private static Image[] Underlines(AdvancedText text) => [.. text.SceneObject.Child("_lines")!.GetAllInChildren<Image>()];

    private static (Vector2 Min, Vector2 Max) Bounds(Graphic graphic)
    {
        // Only the first VertexCount entries belong to the mesh. Aggregate throws on an empty
        // sequence, so a graphic without vertices fails the test here.
        var corners = graphic.Vertices[..graphic.VertexCount].Select(static vertex => new Vector2(vertex.Position.X, vertex.Position.Y)).ToArray();
        return (corners.Aggregate(Vector2.Min), corners.Aggregate(Vector2.Max));
    }

    private AdvancedText Write(string content, float width)
    {
        // The Image gives the canvas something to be hit where the text lets a touch through.
        Root.SceneObject.GetOrAdd<Image>();
        var text = Add<AdvancedText>(Root, "text", 0, 0, width, 300);
        (text.ImageFont, text.text, text.HrefClickEvent, text.TakesTouches) = (pictures, content, taps.Add, false);
        Frames();
        Assert.Empty(Problems);
        return text;
    }

    private void Tap(Vector2 place)
    {
        Pointers.Press(0, At(place.X, place.Y));
        Pointers.Release(0, At(place.X, place.Y));
    }
}
