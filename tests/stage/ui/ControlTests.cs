/*
 * Drives buttons, toggles, sliders, lists, input fields and drop-downs the way a player would. Tap
 * and the Pointers calls send touches at canvas positions turned into screen points by At, while
 * Type and Press report window events and then run a frame to have them handled. MakeField and
 * MakeList build the larger controls out of their parts. Layout happens in Frames, so a test runs
 * it after building a control and before touching it.
 */
using System.Numerics;
using Stage;

namespace Tests.Stage.UI;

[Collection("stage")]
public sealed class ControlTests : UIFixture
{
    [Fact]
    public void A_tap_clicks_a_button_unless_it_or_its_group_is_switched_off()
    {
        var clicks = 0;
        var group = Add<CanvasGroup>(Root, "group");
        var button = Add<Image>(group, "button").SceneObject.Add<Button>();
        // The first listener throws, so a count of one shows that the second is still called. The
        // exception ends up in Problems under the path of the button.
        button.Clicked.Add(() => throw new InvalidOperationException("first"));
        button.Clicked.Add(() => clicks++);
        Frames();
        Tap(0, 0);
        Assert.Equal(1, clicks);
        Assert.Contains(Problems, p => p.StartsWith("canvas/group/button (Button)"));

        group.IsInteractable = false;
        Assert.Equal(ControlState.Disabled, button.State);
        Tap(0, 0);
        // The group is switched on again before the button is switched off, so each of the two
        // switches is tested alone.
        group.IsInteractable = true;
        button.IsInteractable = false;
        Tap(0, 0);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Of_the_toggles_in_a_group_one_is_on()
    {
        var group = Add<ToggleGroup>(Root, "group");
        var log = new List<string>();
        var toggles = new Toggle[3];
        for (var i = 0; i < 3; i++)
        {
            var name = $"{i}";
            toggles[i] = Add<Image>(group, name, i * 110, 0).SceneObject.Add<Toggle>();
            // The toggle joins the group before it is switched on, since it is the group that
            // turns the others off.
            toggles[i].Group = group;
            toggles[i].Changed.Add(on => log.Add(name + (on ? " on" : " off")));
        }
        toggles[0].IsOn = true;
        Frames();
        Tap(110, 0);
        // The second tap on the lit toggle changes nothing and logs nothing, because the group
        // does not allow none to be on. With AllowsNone set, the same tap further down switches it
        // off.
        Tap(110, 0);

        Assert.Equal(["0 on", "0 off", "1 on"], log);
        Assert.Same(toggles[1], group.Members.Find(static toggle => toggle.IsOn));
        group.AllowsNone = true;
        Tap(110, 0);
        Assert.Null(group.Members.Find(static toggle => toggle.IsOn));
    }

    [Fact]
    public void A_slider_follows_the_finger_between_its_ends()
    {
        var slider = Add<Image>(Root, "slider", 0, 0, 200, 40).SceneObject.Add<Slider>();
        slider.HandleRect = new SceneObject("handle", slider.SceneObject, rect: true).Rect;
        (slider.Min, slider.Max, slider.IsWhole) = (10, 20, true);
        var values = new List<float>();
        slider.Changed.Add(values.Add);
        Frames();

        // The slider runs from -100 to 100 for values from 10 to 20. At -42 that is 58 / 200 =
        // 0.29 of the way, so 12.9, which is rounded to 13. The middle gives 15, and 500 is held
        // at the end, 20.
        Pointers.Press(0, At(-42, 0));
        Pointers.Move(0, At(0, 0));
        Pointers.Move(0, At(500, 0));
        Pointers.Release(0, At(500, 0));

        Assert.Equal([13, 15, 20], values);
        // NaN cannot be put in order with the ends, so it has to be caught and becomes the lower
        // end.
        slider.Value = float.NaN;
        Assert.Equal(10, slider.Value);
    }

    [Fact]
    public void A_list_is_pulled_runs_on_and_springs_back_at_its_end()
    {
        var (scroll, content) = MakeList(rows: 100);
        Assert.Equal(1, scroll.VerticalNormalizedPosition, 3);

        Pointers.Press(0, At(0, -100));
        // The finger moves 200 units in steps with a frame after each, which gives the list a
        // speed to run on with after the release.
        for (var y = -100; y <= 100; y += 25)
        {
            Pointers.Move(0, At(0, y));
            Frames();
        }
        Pointers.Release(0, At(0, 100));
        var released = content.AnchoredPosition.Y;
        // The list may lag behind the finger by up to 50 units, but must not overtake it.
        Assert.InRange(released, 150, 200);
        Frames(10);
        Assert.True(content.AnchoredPosition.Y > released + 50, "it runs on");

        Pointers.Press(0, At(0, 0));
        Pointers.Move(0, At(0, -1200));
        var pulled = content.AnchoredPosition.Y;
        // The finger goes down by 1200 units, yet the list may pass its end by at most 400, so the
        // pull meets resistance there.
        Assert.InRange(pulled, -400, -20);
        Pointers.Release(0, At(0, -1200));
        Frames(40);
        Assert.Equal(0, content.AnchoredPosition.Y, 1);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.3f)]
    [InlineData(1)]
    public void A_list_goes_to_a_place_and_its_bar_with_it(float place)
    {
        var (scroll, content) = MakeList(rows: 100);
        var bar = Add<Image>(Root, "bar", 200, 0, 20, 400).SceneObject.Add<Scrollbar>();
        bar.Direction = SlideDirection.BottomToTop;
        bar.HandleRect = new SceneObject("handle", bar.SceneObject, rect: true).Rect;
        scroll.VerticalScrollbar = bar;
        scroll.VerticalNormalizedPosition = place;
        Frames();
        // A hundred rows of 50 in a view of 400 leave 4600 units to scroll. Place 1 is the top, so
        // 0.3 means 0.7 * 4600 = 3220.
        Assert.Equal((1 - place) * (100 * 50 - 400), content.AnchoredPosition.Y, 1);
        Assert.Equal(place, bar.Value, 3);
        Assert.Equal(400f / 5000, bar.Size, 3);

        // The link works both ways: moving the bar moves the list at once, without a frame, to
        // half of 4600.
        bar.Value = 0.5f;
        Assert.Equal(2300, content.AnchoredPosition.Y, 1);
    }

    [Fact]
    public void Scrolling_reads_no_row_again_and_fills_only_what_comes_into_view()
    {
        var (_, content) = MakeList(rows: 5000, withTexts: true);
        var filled = content.SceneObject.GetAllInChildren<Text>().Count(t => t.VertexCount > 0);
        // The view of 400 shows 8 rows of 50, and a few more may be filled at its edges.
        Assert.InRange(filled, 8, 12);
        content.AnchoredPosition = new Vector2(0, 5000);
        Frames();
        // The view now starts at row 100. Its upper edge is at y 200, so y -20 lies 220 units
        // below it, and 5220 / 50 falls in row 104.
        Assert.Equal("row 104", NameAt(0, -20));
        filled = content.SceneObject.GetAllInChildren<Text>().Count(t => t.VertexCount > 0);
        // Rows filled earlier keep their vertices, so the count about doubles instead of staying
        // the same.
        Assert.InRange(filled, 16, 24);
    }

    [Fact]
    public void An_input_field_takes_keys_while_it_is_selected()
    {
        var field = MakeField();
        field.CharacterLimit = 12;
        var changes = new List<string>();
        field.Changed.Add(changes.Add);
        Tap(0, 0);
        Assert.True(field.IsFocused);

        Type("Hello farm");
        // Selects the word "farm", which the next text replaces. "Hello " and "world " fill the
        // limit of 12, so the digits are dropped.
        Press(Key.Left, shift: true, control: true);
        Type("world 123456");
        Press(Key.Home);
        // Deleting the capital makes room for one letter, so the "h" still fits within the limit.
        Press(Key.Delete);
        Type("h");
        Assert.Equal("hello world ", field.Text);
        Assert.Equal("hello world ", field.TextComponent!.Content);

        Press(Key.A, control: true);
        Press(Key.X, control: true);
        Assert.Equal("", field.Text);
        Press(Key.V, control: true);
        Assert.Equal("hello world ", field.Text);

        var ended = "";
        field.Ended.Add(text => ended = text);
        Press(Key.Enter);
        Assert.False(field.IsFocused);
        Assert.Equal("hello world ", ended);
        Type("not here");
        Assert.Equal("hello world ", field.Text);
        // Text that arrives in one event is reported as one change, not letter by letter.
        Assert.Equal("Hello farm", changes[0]);
    }

    [Fact]
    public void A_drop_down_shows_its_entries_and_takes_the_one_that_is_tapped()
    {
        var dropdown = Add<Image>(Root, "crops", 0, 200, 200, 50).SceneObject.Add<Dropdown>();
        dropdown.CaptionText = Add<Text>(dropdown, "caption");
        // The label would otherwise take the tap meant for the control beneath it.
        dropdown.CaptionText.TakesTouches = false;
        var template = Add<VerticalLayoutGroup>(dropdown, "template", 0, -200, 200, 150);
        // The template is only a pattern for the opened list and must not be seen or touched
        // itself.
        template.SceneObject.SetActive(false);
        var item = Add<Image>(template, "item", 0, 0, 200, 50).SceneObject.Add<Toggle>();
        Add<Text>(item, "label").TakesTouches = false;
        dropdown.Template = template.Rect;
        dropdown.Options = [new() { Text = "Wheat" }, new() { Text = "Corn" }, new() { Text = "Rice" }];
        Frames();
        Assert.Equal("Wheat", dropdown.CaptionText.Content);

        Tap(0, 200);
        Frames();
        Assert.True(dropdown.IsOpen);
        // The list is centred on y 0 and 150 high, so its three entries of 50 lie at 50, 0 and
        // -50. The tap hits the third.
        Tap(0, -50);
        Frames();
        Assert.False(dropdown.IsOpen);
        Assert.Equal("Rice", dropdown.CaptionText.Content);

        Tap(0, 200);
        Frames();
        // A tap beside the list closes it and keeps the value.
        Tap(300, 300);
        Assert.False(dropdown.IsOpen);
        Assert.Equal(2, dropdown.Value);
        Assert.Empty(Problems);
    }

    [Theory]
    [InlineData(-2, true)]
    [InlineData(2, false)]
    public void The_wheel_moves_a_list_but_not_beyond_its_end(float turns, bool moves)
    {
        var (_, content) = MakeList(rows: 100);

        Pointers.Scroll(At(0, 0), new Vector2(0, turns));

        // The list starts at its top, so only the negative turn has room to move it. Rounding
        // hides tiny remainders.
        Assert.Equal(moves ? 1 : 0, MathF.Sign(MathF.Round(content.AnchoredPosition.Y)));
    }

    [Theory]
    [InlineData(190, 0.75f)]
    [InlineData(0, 0.25f)]
    public void A_bar_is_dragged_by_where_its_handle_was_taken_or_by_its_middle(float pressedAt, float value)
    {
        var bar = Add<Image>(Root, "bar", 0, 0, 20, 400).SceneObject.Add<Scrollbar>();
        bar.HandleRect = new SceneObject("handle", bar.SceneObject, rect: true).Rect;
        (bar.Direction, bar.Size, bar.Value) = (SlideDirection.BottomToTop, 0.2f, 1);
        Frames();

        // The handle is 0.2 * 400 = 80 long and has 320 to travel. Held at 190 it keeps its grip,
        // and 80 down takes 80 / 320 from 1, leaving 0.75. A press at 0 misses it, so its middle
        // jumps to the finger; at -80 that is (160 - 80) / 320 = 0.25.
        Pointers.Press(0, At(0, pressedAt));
        Pointers.Move(0, At(0, pressedAt - 80));

        Assert.Equal(value, bar.Value, 3);
    }

    [Fact]
    public void The_caret_keeps_its_column_from_line_to_line()
    {
        var field = MakeField();
        (field.LineType, field.Text) = (LineType.MultiLineNewline, "000\n000\n000");
        Tap(0, 0);
        Press(Key.End, control: true);
        // The caret now stands in the last line after two characters. Going up keeps that column,
        // so the "1" lands before the last zero of the middle line.
        Press(Key.Left);

        Press(Key.Up);
        Type("1");
        Press(Key.Up);
        // The first line has nothing above it, so this second step takes the caret to the start of
        // the text.
        Press(Key.Up);
        Type("2");

        Assert.Equal("2000\n0010\n000", field.Text);
    }

    [Fact]
    public void A_placeholder_makes_room_for_the_writer_and_comes_back_if_nothing_was_written()
    {
        var field = MakeField();
        field.Placeholder = Add<Text>(field, "placeholder");
        field.SceneObject.Add<BrixGame.InputFieldPlace>();

        Tap(0, 0);
        Frames();
        Assert.False(field.Placeholder.SceneObject.ActiveSelf);
        // Touching an empty place ends the input, and as the text is still empty the placeholder
        // returns.
        Tap(0, 400);
        Frames();
        Assert.True(field.Placeholder.SceneObject.ActiveSelf);
    }

    [Fact]
    public void A_picture_takes_the_size_of_its_pixels()
    {
        var picture = Add<RawImage>(Root, "picture");
        // The array holds four bytes for each of the 6 * 4 pixels.
        picture.Source = new Texture(6, 4, new byte[6 * 4 * 4], "tiny");

        picture.SetNativeSize();

        Assert.Equal(new Vector2(6, 4), picture.Rect.Size);
    }

    private static void Tap(float x, float y)
    {
        Pointers.Press(0, At(x, y));
        Pointers.Release(0, At(x, y));
    }

    private void Type(string text)
    {
        Input.Report(new WindowEvent(WindowEventKind.Text, Text: text));
        Frames();
    }

    private void Press(Key key, bool shift = false, bool control = false)
    {
        Input.Report(new WindowEvent(WindowEventKind.KeyDown, Key: key, Shift: shift, Control: control));
        // Key down and key up are reported before the same frame, so a short press must not get
        // lost.
        Input.Report(new WindowEvent(WindowEventKind.KeyUp, Key: key));
        Frames();
    }

    private InputField MakeField()
    {
        var field = Add<Image>(Root, "field", 0, 0, 300, 50).SceneObject.Add<InputField>();
        var clip = Add<RectClip>(field, "clip", 0, 0, 280, 50);
        var text = Add<Text>(clip, "text");
        text.Rect.Stretch();
        // Lets touches through to the image that carries the field.
        text.TakesTouches = false;
        field.TextComponent = text;
        Frames();
        return field;
    }

    private (ScrollRect Scroll, RectTransform Content) MakeList(int rows, bool withTexts = false)
    {
        var scroll = Add<Image>(Root, "list", 0, 0, 300, 400).SceneObject.Add<ScrollRect>();
        scroll.SceneObject.Add<RectClip>();
        var content = Add<VerticalLayoutGroup>(scroll, "content", 0, 0, 300, 0);
        content.SceneObject.Add<ContentSizeFitter>().VerticalFit = FitMode.PreferredSize;
        (content.Rect.AnchorMin, content.Rect.AnchorMax, content.Rect.Pivot) = (new Vector2(0.5f, 1), new Vector2(0.5f, 1), new Vector2(0.5f, 1));
        content.Rect.AnchoredPosition = Vector2.Zero;
        for (var i = 0; i < rows; i++)
        {
            var row = Add<Image>(content, $"row {i}", 0, 0, 300, 50);
            // Most tests need only the rows, so the texts are left out unless asked for.
            if (!withTexts)
                continue;
            var text = Add<Text>(row, "text", 0, 0, 300, 50);
            (text.Content, text.TakesTouches) = ($"Row {i}", false);
        }
        (scroll.Content, scroll.ScrollsHorizontally) = (content.Rect, false);
        Frames(2);
        return (scroll, content.Rect);
    }
}
