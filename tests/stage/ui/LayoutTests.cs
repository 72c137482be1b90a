/*
 * Checks the sizes and places that rows, lists, grids and labels get from their layout groups.
 * Tests build a group with children of known size, run Frames or Layout.RebuildMarked, and compare
 * with sums worked out by hand. Local positions are those of the middle of a child, counted from
 * the middle of its parent.
 */
using System.Numerics;
using Stage;

namespace Tests.Stage.UI;

[Collection("stage")]
public sealed class LayoutTests : UIFixture
{
    [Fact]
    public void A_row_shares_its_width_by_what_its_children_want()
    {
        var row = Add<HorizontalLayoutGroup>(Root, "row", 0, 0, 400, 50);
        (row.Spacing, row.Padding, row.ControlsWidth, row.ControlsHeight, row.ExpandsWidth) = (10, new Padding(5), true, true, false);
        var fixedOne = Add<LayoutElement>(row, "fixed");
        fixedOne.PreferredWidth = 80;
        var flexible = Add<LayoutElement>(row, "flexible");
        flexible.FlexibleWidth = 1;
        Frames();

        // Of 400 units, padding takes 10 and spacing 10. The fixed child gets its 80 and the
        // flexible one the remaining 300; the height is 50 less 10 of padding.
        Assert.Equal(new Vector2(80, 40), fixedOne.SceneObject.Rect!.Size);
        Assert.Equal(new Vector2(300, 40), flexible.SceneObject.Rect!.Size);
        // From the left edge: -200 + 5 + 40 = -155, and for the second child -200 + 5 + 80 + 10 +
        // 150 = 45.
        Assert.Equal(-155, fixedOne.Transform.LocalPosition.X);
        Assert.Equal(45, flexible.Transform.LocalPosition.X);
    }

    [Fact]
    public void A_list_grows_with_its_rows_and_leaves_out_the_inactive_ones()
    {
        var list = Add<VerticalLayoutGroup>(Root, "list", 0, 0, 400, 0);
        list.Spacing = 2;
        list.SceneObject.Add<ContentSizeFitter>().VerticalFit = FitMode.PreferredSize;
        for (var i = 0; i < 10; i++)
            Add<Image>(list, "row", 0, 0, 400, 30);
        Frames();
        // Ten rows of 30 and nine gaps of 2.
        Assert.Equal(318, list.Rect.Size.Y);

        list.Transform.Child(3).SceneObject.SetActive(false);
        StageObject.Destroy(list.Transform.Child(5).SceneObject);
        Layout.RebuildMarked();
        // Eight rows and seven gaps remain, 240 + 14. The hidden and the destroyed row must take
        // their gaps with them.
        Assert.Equal(254, list.Rect.Size.Y);
        // The top edge is at half the new height, 127, and the middle of the first row 15 below
        // it.
        Assert.Equal(-15 + 127, list.Transform.Child(0).LocalPosition.Y);
    }

    [Theory]
    [InlineData(GridConstraint.Flexible, 3, 2)]
    [InlineData(GridConstraint.FixedColumnCount, 2, 3)]
    [InlineData(GridConstraint.FixedRowCount, 5, 1)]
    public void A_grid_fills_rows_of_equal_cells(GridConstraint constraint, int columns, int rows)
    {
        var grid = Add<GridLayoutGroup>(Root, "grid", 0, 0, 320, 400);
        (grid.CellSize, grid.Spacing, grid.Constraint, grid.ConstraintCount) = (new Vector2(100), new Vector2(10), constraint, constraint == GridConstraint.FixedRowCount ? 1 : 2);
        for (var i = 0; i < 5; i++)
            Add<Image>(grid, "cell");
        Frames();
        var last = grid.Transform.Child(4).LocalPosition;
        // With three columns the fifth cell has index 4, so column 1 and row 1: x is -160 + 50 +
        // 110 = 0 and y is 200 - 50 - 110 = 40. A single fixed row runs on past the width of the
        // grid.
        Assert.Equal(-160 + 50 + 4 % columns * 110, last.X);
        Assert.Equal(200 - 50 - 4 / columns * 110, last.Y);
        Assert.Equal(rows * 110 - 10, Layout.PreferredSize(grid.Rect, Axis.Vertical));
    }

    [Fact]
    public void A_label_asks_for_the_height_of_its_wrapped_text()
    {
        var list = Add<VerticalLayoutGroup>(Root, "list", 0, 0, 120, 500);
        (list.ControlsWidth, list.ControlsHeight, list.ExpandsHeight) = (true, true, false);
        var text = Add<Text>(list, "text");
        (text.FontSize, text.Content) = (20, "A text that needs more than one line here");
        Frames();
        var lines = text.Layout.Lines.Count;
        Assert.True(lines > 2);
        // A line at font size 20 is 24 high, so the height shows how many lines were counted.
        Assert.Equal(lines * 24, text.Rect.Size.Y, 2);
        text.Content = "Short";
        Frames();
        Assert.Equal(24, text.Rect.Size.Y, 2);
    }

    [Fact]
    public void A_layout_that_fails_is_logged_and_the_others_are_done()
    {
        // The failing group shares the canvas with a working list, whose row must still be placed
        // at -200 + 50.
        Add<Broken>(Root, "bad");
        var list = Add<VerticalLayoutGroup>(Root, "list", 0, 0, 400, 400);
        var row = Add<Image>(list, "row", 0, 0, 100, 100);
        Frames();
        Assert.Contains(Problems, p => p.StartsWith("canvas/bad"));
        Assert.Equal(-150, row.Transform.LocalPosition.X);
    }

    private sealed class Broken : LayoutGroup
    {
        public override void ApplyLayout(int axis) => throw new InvalidOperationException("broken");
    }
}
