/*
 * Checks the input field, progress bar, sliding panel, tile and label widgets, each built over
 * bare stage components in its own test. A test acts on the component or its widget and checks
 * that the other side follows. Frames are run only where a tween has to move.
 */
using System.Numerics;
using BrixGame;
using Stage;

namespace Tests.UI;

[Collection("stage")]
public sealed class InputTests : WidgetFixture
{
    [Fact]
    public void Emoji_stay_out_of_an_input_field()
    {
        var field = Add<InputField>(Root, "name");
        var name = GameUIComponent.Make<GameInputField>(field.SceneObject, null, null)!;
        var heard = new List<string>();
        name.AddChangeCallBack(heard.Add);
        // The same handler is added twice but heard once, and the text that still has the emoji
        // never reaches it.
        name.AddChangeCallBack(heard.Add);

        field.Text = "农场\U0001F33B!";

        Assert.Equal("农场!", name.Text);
        Assert.Equal(["农场!"], heard);

        // The caret stays where it was typed.
        field.Type(new KeyStroke(Key.End, ""));
        field.Type(new KeyStroke(Key.Left, ""));
        // The caret stands before the exclamation mark. The dropped emoji must not move it, or the
        // next character would land at the end.
        field.Type(new KeyStroke(Key.None, "\U0001F33B"));
        field.Type(new KeyStroke(Key.None, "。"));
        Assert.Equal("农场。!", name.Text);
        // A new limit also cuts the text that is already in the field.
        name.MaxCharNum = 2;
        Assert.Equal("农场", name.Text);
    }

    [Fact]
    public void A_bar_shows_nothing_for_what_is_no_number()
    {
        var thing = Add<Slider>(Root, "bar").SceneObject;
        Build(thing, "num").Add<Text>();
        var bar = GameUIComponent.Make<GameProgressBar>(thing, null, null)!;
        var heard = new List<float>();
        bar.OnValueChanged += heard.Add;
        (bar.Value, bar.ValueStr) = (0.5f, "1/2");
        // NaN counts as 0 and is reported as 0, while the text set before stays.
        bar.Value = float.NaN;
        Assert.Equal([0.5f, 0], heard);
        Assert.Equal("1/2", thing.Child("num")!.Get<Text>()!.Content);
    }

    [Theory]
    [InlineData(PanelExpandDirection.Left, 0, 100, true)]
    [InlineData(PanelExpandDirection.Right, 0, 100, false)]
    public void A_panel_slides_open_and_shut(PanelExpandDirection direction, float at, float other, bool isOpen)
    {
        var thing = Add<Image>(Root, "panel", at).SceneObject;
        // One tween leads away from the starting place and one leads back. Both begin disabled, so
        // that nothing moves before Toggle.
        foreach (var (from, to) in new[] { (at, other), (other, at) })
        {
            var way = thing.Add<TweenPosition>();
            (way.from.X, way.to.X, way.duration, way.Enabled) = (from, to, 0.2f, false);
        }

        var panel = GameUIComponent.Make<GamePanelExpander>(thing, null, null)!;
        panel.Direction = direction;
        Assert.Equal(isOpen, panel.Expanded);
        panel.Toggle();
        Frames(10);
        Assert.Equal((!isOpen, other), (panel.Expanded, panel.X));
        panel.Toggle();
        Frames(2);
        // This comes two frames into a slide of 0.2 seconds, about six frames, so the panel has to
        // turn round on its way and still land exactly on its end.
        panel.Toggle();
        Frames(10);
        Assert.Equal(other, panel.X);
    }

    [Fact]
    public void A_tile_keeps_its_entries_below_its_layout()
    {
        var thing = Build(Root.SceneObject, "Tile");
        var grid = Build(thing, "Grid");
        grid.Add<GridLayoutGroup>();
        Build(grid, "Template");
        var tile = GameUIComponent.Make<GameTile>(thing, null, null)!;
        tile.ClearChildWhenShow = true;
        tile.EnsureSize<GameTileItem>(3);
        // Entries hang under the grid, where the template is, and not directly under the tile.
        Assert.Same(grid.Transform, tile.GetChild<GameTileItem>(2)!.Transform.Parent);
        tile.OnShow(null);
        Assert.Equal(0, tile.ChildCount);
    }

    [Fact]
    public void A_text_takes_its_colour_back_when_it_is_hidden()
    {
        var text = Add<Text>(Root, "label");
        text.Color = new Color(0.2f, 0.4f, 0.6f);
        var label = GameUIComponent.Make<GameLabel>(text.SceneObject, null, null)!;
        label.SetGray(true);
        Assert.Equal(129 / 255f, text.Color.R);
        // Hiding alone has to restore the colour; SetGray(false) is not called.
        label.OnHide();
        Assert.Equal(new Color(0.2f, 0.4f, 0.6f), text.Color);
    }
}
