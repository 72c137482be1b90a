/*
 * Checks how canvases are sized, sorted, batched and rebuilt. The fixture supplies the Root
 * canvas, its camera and a window of 360 by 640. Tests change the scene, let Frames bring the
 * canvases up to date, and then read their counters or collect what a camera would draw through
 * Drawn. Orders reduces that queue to its sorting orders.
 */
using System.Numerics;
using Stage;

namespace Tests.Stage.UI;

[Collection("stage")]
public sealed class CanvasTests : UIFixture
{
    [Fact]
    public void A_canvas_stands_around_the_origin_and_one_unit_times_the_scale_is_a_pixel()
    {
        Frames();
        // The window is 360 by 640, and at a scale of 0.5 that gives a canvas of 720 by 1280
        // units.
        Assert.Equal(0.5f, Root.ScaleFactor);
        Assert.Equal(new Vector2(720, 1280), Root.Rect.Size);
        Assert.Equal(Vector3.Zero, Root.Transform.Position);

        Root.PlaneDistance = 400;
        Frames();
        Assert.Equal(new Vector3(0, 0, 300), Root.Transform.Position);
    }

    [Theory]
    [InlineData(0, 0.5f)]
    [InlineData(1, 0.4f)]
    [InlineData(0.25f, 0.475f)]
    public void The_scaler_blends_the_ratios_of_width_and_height_evenly(float match, float scale)
    {
        // The width gives 360 / 720 = 0.5 and the height 512 / 1280 = 0.4. A match of 0.25 blends
        // them in a straight line: 0.75 * 0.5 + 0.25 * 0.4 = 0.475.
        Window.Resize(360, 512, false);
        Root.Get<CanvasScaler>()!.Match = match;
        Assert.Equal(scale, Root.ScaleFactor, 5);
    }

    [Fact]
    public void A_scale_written_by_others_stays_until_the_screen_changes()
    {
        Frames();
        // Zero is tried as well, because a scale of nothing must neither be replaced nor cause a
        // logged problem.
        foreach (var scale in (float[])[0, 0.2f])
        {
            Root.ScaleFactor = scale;
            Frames(2);
            Assert.Equal(scale, Root.ScaleFactor);
        }
        Window.Resize(720, 1280, false);
        Frames();
        Assert.Equal(1, Root.ScaleFactor);
        Assert.Empty(Problems);
    }

    [Fact]
    public void Only_its_own_camera_draws_a_canvas_and_only_on_a_layer_that_it_sees()
    {
        Add<Image>(Root, "image");
        var other = new SceneObject("other").Add<Camera>();
        Frames();
        Assert.Equal(1, Drawn(UICamera).Count);
        Assert.Equal(0, Drawn(other).Count);

        // The mask holds all layers but this one, so moving the canvas there hides it from its own
        // camera.
        UICamera.CullingMask = ~(1 << LayerDef.UIMODEL);
        Root.SceneObject.Layer = LayerDef.UIMODEL;
        Assert.Equal(0, Drawn(UICamera).Count);
    }

    [Fact]
    public void Images_of_one_texture_are_drawn_at_once_unless_something_else_lies_between()
    {
        var texture = new Texture(4, 4);
        // Images and pictures alternate in the hierarchy, but no later image overlaps an earlier
        // picture. All images can therefore go first and all pictures second, which makes two
        // batches out of twenty elements.
        for (var i = 0; i < 10; i++)
        {
            Add<Image>(Root, "row", 0, i * 110);
            Add<RawImage>(Root, "picture", 0, i * 110, 50, 50).Source = texture;
        }
        Frames();
        Assert.Equal(2, Root.BatchCount);

        // This image lies over the first picture and must be drawn after it, so it cannot join the
        // first batch.
        Add<Image>(Root, "cover");
        Frames();
        Assert.Equal(3, Root.BatchCount);
    }

    [Fact]
    public void Nothing_is_rebuilt_and_nothing_allocated_while_nothing_changes()
    {
        var other = NewCanvas("other");
        Add<Text>(Root, "text").Content = "still";
        var image = Add<Image>(other, "image");
        Frames(5);
        var (before, beforeOther) = (Root.RebuildCount, other.RebuildCount);

        image.Color = Color.Black;
        Frames();
        Assert.Equal((before, beforeOther + 1), (Root.RebuildCount, other.RebuildCount));

        // One update beforehand finishes the work left by the colour change, so that only idle
        // updates are measured.
        Layout.Update();
        var allocated = Allocations.Begin();
        for (var i = 0; i < 10; i++)
            Layout.Update();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - allocated);
    }

    [Fact]
    public void A_canvas_within_another_is_drawn_in_its_place_or_by_an_order_of_its_own()
    {
        Root.SortingOrder = 10;
        Add<Image>(Root, "below");
        var inner = Add<Canvas>(Root, "inner");
        Add<Image>(inner, "inside");
        Add<Image>(Root, "above");
        Frames();
        Assert.Equal([10, 10, 10], Orders());

        inner.OverrideSorting = true;
        // The order counts only with OverrideSorting on; until then the inner canvas is drawn with
        // the 10 of the outer one.
        inner.SortingOrder = 11;
        Assert.Equal([10, 10, 11], Orders());
    }

    [Fact]
    public void A_canvas_that_comes_or_goes_takes_or_leaves_those_below_it()
    {
        var panel = new SceneObject("panel", rect: true);
        var inner = new SceneObject("inner", panel, rect: true).Add<Canvas>();
        inner.Camera = UICamera;
        Assert.Null(inner.Outer);
        var outer = panel.Add<Canvas>();
        Assert.Same(outer, inner.Outer);
        StageObject.Destroy(outer);
        Assert.Null(inner.Outer);
        Frames();
        // Without an outer canvas or a scaler, the canvas has the size of the window in pixels.
        Assert.Equal(new Vector2(360, 640), inner.Rect.Size);
    }

    [Fact]
    public void What_moves_again_and_again_does_not_have_the_whole_canvas_read_anew()
    {
        var ball = Add<Image>(Root, "ball");
        var last = Add<Image>(Root, "last", 300, 0);
        for (var i = 1; i < 9; i++)
        {
            ball.Rect.AnchoredPosition = new Vector2(i * 10, 0);
            Frames();
        }
        ball.Rect.AnchoredPosition = new Vector2(-200, 0);
        Frames();
        // After repeated moves the ball has a sheet of its own, while the resting image stays on
        // sheet 0.
        Assert.True(ball.Rect.Sheet > 0 && last.Rect.Sheet == 0);
        Assert.Equal("ball", NameAt(-200, 0));
        // 80 was the last place in the loop, so a stale position would still be hit here.
        Assert.Null(NameAt(80, 0));
    }

    private List<int> Orders()
    {
        var queue = Drawn(UICamera);
        var orders = new List<int>();
        for (var i = 0; i < queue.Count; i++)
            orders.Add(queue[i].SortingOrder);
        // Sorted so that the comparison does not depend on the order of the queue.
        orders.Sort();
        return orders;
    }

    private static DrawQueue Drawn(Camera camera)
    {
        var queue = new DrawQueue();
        Canvases.Draw(queue, camera);
        return queue;
    }
}
