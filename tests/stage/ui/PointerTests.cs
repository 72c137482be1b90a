/*
 * Checks which object a touch hits and which events it then receives, in what order. Small
 * recorder behaviours write a word for each event into the shared list calls, and the tests
 * compare that list with the expected sequence. NameAt asks for the topmost object at a point
 * without sending events.
 */
using System.Numerics;
using Stage;

namespace Tests.Stage.UI;

[Collection("stage")]
public sealed class PointerTests : UIFixture
{
    /// <summary>
    /// Static so that the nested recorders can reach it. The constructor empties it, as xUnit
    /// creates a new instance for each test.
    /// </summary>
    private static readonly List<string> calls = [];

    public PointerTests() => calls.Clear();

    [Fact]
    public void A_tap_means_the_topmost_by_canvas_order_and_then_by_hierarchy()
    {
        Add<Image>(Root, "back", 0, 0, 300, 300);
        Add<Image>(Root, "front", 50, 0);
        var over = NewCanvas("over", order: 5);
        Add<Image>(over, "window", 200, 0);
        Frames();

        Assert.Equal("back", NameAt(-100, 0));
        Assert.Equal("front", NameAt(50, 0));
        Assert.Equal("window", NameAt(160, 0));
        Assert.Null(NameAt(0, 400));

        // Without its raycaster the canvas takes no touches, and the image behind reaches only to
        // x 150, so nothing is found at 200.
        over.Get<Raycaster>()!.Enabled = false;
        Assert.Null(NameAt(200, 0));
        over.SortingOrder = -1;
        over.Get<Raycaster>()!.Enabled = true;
        Assert.Equal("back", NameAt(145, 0));
    }

    [Fact]
    public void Turned_and_clipped_things_are_hit_where_they_are_seen()
    {
        var turned = Add<Image>(Root, "turned", 0, 0, 200, 20);
        turned.Transform.LocalEuler = new Vector3(0, 0, 45);
        var clip = Add<RectClip>(Root, "clip", 0, -300);
        Add<Image>(clip, "clipped", 0, 0, 300, 300);
        Add<Image>(clip, "whole", 100, 0, 40, 40).IsMaskable = false;
        Frames();

        // Both points lie inside the upright box around the turned bar, but only the first lies on
        // the bar. A test against that box would wrongly hit twice.
        Assert.Equal("turned", NameAt(60, 60));
        Assert.Null(NameAt(60, -60));
        Assert.Equal("clipped", NameAt(40, -300));
        Assert.Null(NameAt(60, -300));
        // This image opted out of the clip, so it is hit where its clipped neighbour is not.
        Assert.Equal("whole", NameAt(100, -300));
    }

    [Fact]
    public void A_press_and_its_release_on_one_object_are_a_click()
    {
        Add<Image>(Root, "button").SceneObject.Add<Recorder>();
        Frames();
        Pointers.Press(0, At(0, 0));
        Assert.True(Pointers.IsOverUI(0));
        // A release slightly beside the press still counts as a click, since it falls on the same
        // object.
        Pointers.Release(0, At(2, 2));
        Assert.Equal(["enter", "press", "release", "click", "exit"], calls);
        Assert.False(Pointers.IsOverUI(0));

        calls.Clear();
        Pointers.Press(0, At(0, 0));
        // The release happens elsewhere, so there is no click, but the pressed object is still
        // told of it after its exit.
        Pointers.Release(0, At(300, 0));
        Assert.Equal(["enter", "press", "exit", "release"], calls);
    }

    [Fact]
    public void A_drag_is_told_from_begin_to_drop_and_is_no_click()
    {
        var item = Add<Image>(Root, "item").SceneObject;
        item.Add<Recorder>();
        item.Add<DragRecorder>();
        Add<Image>(Root, "basket", 200, 0).SceneObject.Add<DropRecorder>();
        Frames();

        Pointers.Press(0, At(0, 0));
        // Four units are too few to begin a drag, so this move records nothing.
        Pointers.Move(0, At(4, 0));
        Pointers.Move(0, At(40, 0));
        Pointers.Move(0, At(200, 0));
        Pointers.Release(0, At(200, 0));

        // Deltas are in screen pixels, half the canvas units: 40 - 4 = 36 gives 18, and 200 - 40 =
        // 160 gives 80. The release knows of the drag and comes before the drop, and the end comes
        // last.
        Assert.Equal(["enter", "press", "begin", "drag 18", "exit", "drag 80", "release dragging", "drop", "end"], calls);
    }

    [Fact]
    public void A_selected_object_is_told_until_another_place_is_touched()
    {
        var field = Add<Image>(Root, "field").SceneObject;
        field.Add<SelectRecorder>();
        Frames();
        Pointers.Select(field);
        // Two frames give two updates. The press elsewhere deselects before the next frame, so no
        // third one follows.
        Frames(2);
        Pointers.Press(0, At(300, 0));
        Frames();
        Assert.Equal(["select", "update", "update", "deselect"], calls);
    }

    private sealed class Recorder : Behaviour, IPressHandler, IReleaseHandler, IClickHandler, IEnterHandler, IExitHandler
    {
        public void OnPress(PointerEvent e) => calls.Add("press");

        /// <summary>
        /// Tells the two kinds of release apart, which shows that the drag is still marked as
        /// running at that moment.
        /// </summary>
        public void OnRelease(PointerEvent e) => calls.Add(e.IsDragging ? "release dragging" : "release");

        public void OnClick(PointerEvent e) => calls.Add("click");

        public void OnEnter(PointerEvent e) => calls.Add("enter");

        public void OnExit(PointerEvent e) => calls.Add("exit");
    }

    private sealed class DragRecorder : Behaviour, IDragBeginHandler, IDragHandler, IDragEndHandler
    {
        public void OnDragBegin(PointerEvent e) => calls.Add("begin");

        public void OnDrag(PointerEvent e) => calls.Add($"drag {e.Delta.X}");

        public void OnDragEnd(PointerEvent e) => calls.Add("end");
    }

    private sealed class DropRecorder : Behaviour, IDropHandler
    {
        public void OnDrop(PointerEvent e) => calls.Add("drop");
    }

    private sealed class SelectRecorder : Behaviour, ISelectHandler, IDeselectHandler, IUpdateSelectedHandler
    {
        public void OnSelect() => calls.Add("select");

        public void OnDeselect() => calls.Add("deselect");

        public void OnUpdateSelected() => calls.Add("update");
    }
}
