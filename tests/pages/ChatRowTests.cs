/*
 * Checks the sizes that the two chat layouts give to a row, its bubble and its time line. Row
 * opens a chat screen, wakes its template row and fills in one side; a test then changes what is
 * visible, calls Refresh and reads the result. The height of a row is the preferred height of its
 * LayoutElement, which HeightOf reads, so Refresh has to come before it.
 */
using System.Numerics;
using BrixGame;
using Stage;

namespace Tests.Pages;

[Collection("stage")]
public sealed class ChatRowTests : PagesFixture
{
    /// <summary>
    /// Nine times 18 characters make 162, enough to need several lines in the widest bubble.
    /// </summary>
    private static readonly string speech = string.Concat(Enumerable.Repeat("The hens are fed. ", 9));

    [Theory]
    [InlineData("Own", 520)]
    [InlineData("Other", 500)]
    public void A_long_message_gets_the_widest_bubble_and_its_time_below(string side, float width)
    {
        var row = Row("UI-Mail", side, speech);
        row.Child("Time")!.SetActive(true);

        row.Get<ChatAutoResize>()!.Refresh();

        var bubble = row.Child(side + "/Bubble")!.Rect!.Size;
        Assert.Equal(new Vector2(width, row.Child(side + "/Bubble/Text")!.Get<Text>()!.PreferredHeight + 60), bubble);
        // The time hangs below the bubble at its height rounded up, and adds 36 to the row: a
        // bubble 150.2 high would put it at -151 and make the row 187 high.
        Assert.Equal(-MathF.Ceiling(bubble.Y), row.Child("Time")!.Rect!.AnchoredPosition.Y);
        Assert.Equal(MathF.Ceiling(bubble.Y) + 36, HeightOf(row));
    }

    [Fact]
    public void A_bubble_among_many_has_no_empty_line_below_its_text()
    {
        var row = Row("UI-Chat", "Other", "Good morning, neighbours! I need eggs, wheat and a little milk for a cake, and tomorrow I shall pay it back with bread.");

        row.Get<LeagueChatAutoResize>()!.Refresh();

        // The text's own preferred height plus 60 must match exactly, so a bubble measured with
        // one line too many fails.
        Assert.Equal(row.Child("Other/Bubble/Text")!.Get<Text>()!.PreferredHeight + 60, row.Child("Other/Bubble")!.Rect!.Size.Y);
    }

    [Fact]
    public void A_short_message_is_as_wide_as_its_name_and_as_high_as_a_portrait()
    {
        var row = Row("UI-Mail", "Other", "a");

        row.Get<ChatAutoResize>()!.Refresh();

        // The text "a" is narrower than the name, so the name sets the width, with 80 added.
        Assert.Equal(row.Child("Other/Bubble/Name")!.Get<Text>()!.PreferredWidth + 80, row.Child("Other/Bubble")!.Rect!.Size.X);
        Assert.Equal(100, HeightOf(row));
    }

    [Fact]
    public void A_button_makes_a_line_taller_and_a_row_that_shows_nothing_has_no_height()
    {
        var row = Row("UI-Chat", "Other", speech);
        // Measured first without the button, so that the 41 it adds can be told from the height of
        // the text.
        var plain = Refreshed();

        row.Child("Other/Action")!.SetActive(true);
        Assert.Equal(plain + 41, Refreshed());
        row.Child("Other")!.SetActive(false);
        Assert.Equal(0, Refreshed());

        float Refreshed()
        {
            row.Get<LeagueChatAutoResize>()!.Refresh();
            return HeightOf(row);
        }
    }

    [Fact]
    public void A_notice_goes_before_a_request_for_goods_and_that_before_a_message()
    {
        var row = Row("UI-Chat", "Other", speech);
        // The request is 150.2 high and counts as 151, which together with 36 for the time gives
        // 187.
        var (layout, request) = (row.Get<LeagueChatAutoResize>()!, new SceneObject("Request", rect: true));
        (layout.Donation.Go, request.Rect!.SizeDelta) = (request, new Vector2(600, 150.2f));
        row.Child("Time")!.SetActive(true);

        layout.Refresh();
        Assert.Equal(151 + 36, HeightOf(row));

        // The request is still assigned and the message still visible, yet the notice alone
        // counts: 66 and 36 make 102.
        row.Child("Notice")!.SetActive(true);
        layout.Refresh();
        Assert.Equal(66 + 36, HeightOf(row));
    }

    private static float HeightOf(SceneObject row) => row.Get<LayoutElement>()!.PreferredHeight;

    private SceneObject Row(string screen, string side, string text)
    {
        var row = Open("talk/" + screen).Child("Window/Conversation/Lines/Content/Template")!;
        // This is the Conversation object, three levels above the template; it is switched on
        // along with the row itself.
        row.Parent!.Parent!.Parent!.SetActive(true);
        row.SetActive(true);
        // The time is switched off here as well, since no side bears that name; tests that need it
        // switch it on afterwards.
        foreach (var part in (string[])["Own", "Other", "Time"])
            row.Child(part)!.SetActive(part == side);
        row.Child(side + "/Bubble/Name")!.Get<Text>()!.Content = "Captain Ruiz";
        row.Child(side + "/Bubble/Text")!.Get<Text>()!.Content = text;
        return row;
    }
}
