/*
 * Plays finger and wheel events to a GestureRecognizer and compares what it reports with a list of
 * expected names. Play reads a trace, draws frames until the time of each step has come, and lets
 * Move report the step as a window event. The Recognized callback shortens the stream of reports
 * into told and keeps the newest gesture in Last, from which the picking tests read their result.
 * The main camera is set up so that one world unit is one pixel, and things and fingers share the
 * same coordinates.
 */
using System.Globalization;
using System.Numerics;
using BrixGame;
using Stage;
using Tests.Stage;

namespace Tests.Core;

/// <summary>Fingers that follow a recorded trace, and what the game takes them for.</summary>
[Collection("stage")]
public sealed class GestureTests : StageFixture
{
    private readonly List<string> told = [];
    private readonly GestureRecognizer recognizer;

    public GestureTests()
    {
        // With frames of 1/30 second, a step of 0.1 seconds in a trace takes three frames.
        Time.TargetFrameRate = 30;
        // An orthographic size is half the height of the view. With the camera over the middle of
        // the window, world point (x, y) falls on pixel (x, y).
        var eye = new SceneObject("eye") { Tag = "MainCamera" }.Add<Camera>();
        (eye.IsOrthographic, eye.OrthographicSize) = (true, Window.Height / 2f);
        eye.Transform.Position = new Vector3(Window.Width / 2f, Window.Height / 2f, -100);

        recognizer = new SceneObject("Glidepad").Add<GestureRecognizer>();
        recognizer.LongTapTime = 0.5f;
        // Layers from most to least important. The crowd test below depends on this order.
        recognizer.Picker.PriorityLayer = [20, 19, 18, 0];
        recognizer.Recognized = (kind, gesture) =>
        {
            // A TouchDown is news only if none is open: the last one must lie before the last
            // TouchUp, or both be missing (-1 <= -1). Other kinds are news when they differ from
            // the last entry, so a Drag that is reported in many frames is listed once.
            var isNews = kind == GestureKind.TouchDown ? told.LastIndexOf("TouchDown") <= told.LastIndexOf("TouchUp") : told.LastOrDefault() != kind.ToString();
            if (isNews)
                told.Add(kind.ToString());
            // Set for repeated reports too, so it shows the latest state of the gesture.
            Last = gesture;
        };
        Frames();
    }

    private TouchGesture Last { get; set; } = null!;

    /// <summary>Each step of a trace: seconds, finger, and where it goes, or "up" or "lost". What goes on counts once.</summary>
    [Theory]
    [InlineData("0 a 50,50; 0.1 a up", "TouchDown SimpleTap TouchUp")]
    [InlineData("0 a 50,50; 0.05 a 60,55; 0.1 a up", "TouchDown SimpleTap TouchUp")]
    [InlineData("0 a 50,50; 0.1 a up; 0.2 a 52,50; 0.3 a up", "TouchDown SimpleTap TouchUp TouchDown DoubleTap TouchUp")]
    [InlineData("0 a 50,50; 0.3 a up", "TouchDown ShortTap TouchUp")]
    [InlineData("0 a 50,50; 0.65 a up", "TouchDown ShortTap LongTapStart LongTap LongTapEnd TouchUp")]
    [InlineData("0 a 50,50; 0.05 a 65,50; 0.1 a up", "TouchDown SimpleTap TouchUp")]
    [InlineData("0 a 50,50; 0.05 a 66,50; 0.07 a up", "TouchDown DragStart DragEnd TouchUp")]
    [InlineData("0 a 50,50; 0.05 a 80,50; 0.1 a 99,50; 0.15 a up", "TouchDown DragStart Drag DragEnd TouchUp")]
    [InlineData("0 a 50,50; 0.25 a 80,50; 0.4 a up", "TouchDown ShortTap DragStart Drag DragEnd TouchUp")]
    [InlineData("0 a 50,50; 0.6 a 80,50; 0.8 a up", "TouchDown ShortTap LongTapStart LongTap LongTapEnd DragStart Drag DragEnd TouchUp")]
    [InlineData("0 a 50,50; 0.1 a lost", "TouchDown TouchUp")]
    public void One_finger(string trace, string events)
    {
        // The rows mark the limits: a finger that moved 15 pixels still taps, one that moved 16
        // drags. A finger held for 0.25 seconds has already made a ShortTap when it starts to
        // drag. A lost finger makes no tap at all.
        Play(trace);
        Assert.Equal(events.Split(' '), told);
    }

    /// <summary>
    /// In the first row the distance goes from 100 to 150 and then to 50, out and in. In the second
    /// both fingers turn about their middle and stay 100 apart, so it is a twist. In the third the
    /// second finger ends the drag, and when it lifts, the one that is left begins a new touch.
    /// </summary>
    [Theory]
    [InlineData("0 a 100,100; 0 b 200,100; 0.1 b 250,100; 0.2 b 150,100; 0.3 b up; 0.3 a up", "PinchOut PinchIn PinchEnd TouchUp")]
    [InlineData("0 a 100,100; 0 b 200,100; 0.1 a 150,50; 0.1 b 150,150; 0.2 a up; 0.2 b up", "Twist TwistEnd TouchUp")]
    [InlineData("0 a 50,50; 0.1 a 90,50; 0.2 b 190,50; 0.3 b 220,50; 0.4 b up; 0.5 a 50,50; 0.6 a up", "TouchDown DragStart Drag DragEnd PinchOut PinchEnd TouchUp TouchDown DragStart Drag DragEnd TouchUp")]
    public void Two_fingers(string trace, string events)
    {
        Play(trace);
        Assert.Equal(events.Split(' '), told);
    }

    [Fact]
    public void The_wheel_pinches_until_it_rests()
    {
        Input.Report(new WindowEvent(WindowEventKind.Wheel, Vector2.UnitY));
        // Three quiet frames do not end the pinch, so the second step of the wheel continues it.
        // After thirteen in a row it has ended.
        Frames(3);
        Input.Report(new WindowEvent(WindowEventKind.Wheel, Vector2.UnitY));
        Frames(3);
        Assert.Equal(["PinchOut"], told);
        Frames(10);
        Assert.Equal(["PinchOut", "PinchEnd"], told);
    }

    [Fact]
    public void What_begins_on_the_interface_is_not_meant_for_the_scene()
    {
        var camera = new SceneObject("ui camera").Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize, camera.CullingMask) = (true, Window.Height / 2f, 1 << LayerDef.UI);
        camera.Transform.Position = new Vector3(0, 0, -100);
        var canvas = new SceneObject("canvas", rect: true) { Layer = LayerDef.UI }.Add<Canvas>();
        canvas.SceneObject.Add<Raycaster>();
        canvas.Camera = camera;
        // Without a position of its own the button lies in the middle of the window, at (216,
        // 384), and reaches 50 pixels to each side.
        var button = new SceneObject("button", canvas.SceneObject, rect: true);
        button.Rect!.SizeDelta = new Vector2(100, 100);
        button.Add<Image>();
        Frames();

        // The second touch leaves the button, 84 pixels to the right, but still belongs to the
        // interface because it began there. None of the usual taps and drags may be reported.
        Play("0 a 216,384; 0.3 a up; 1 a 216,384; 1.1 a 300,384; 1.2 a up");
        Assert.Equal(["UIElementTouchUp", "UIElementDrag", "UIElementTouchUp"], told);
        Assert.Equal((true, button, 1), (Last.IsOverUIElement, Last.UIElement, Last.TouchCount));
        Assert.Equal((new Vector2(216, 384), new Vector2(300, 384)), (Last.StartPosition, Last.Position));

        told.Clear();
        // Begins beside the button, so the scene gets its gestures again.
        Play("0 a 50,384; 0.1 a up");
        Assert.Equal(["TouchDown", "SimpleTap", "TouchUp"], told);
    }

    /// <summary>Things one behind the other: name, layer, how far away.</summary>
    [Theory]
    [InlineData("meadow 0 1, cow 20 5", "cow")]
    [InlineData("barn 19 1, hen 20 5, cow 20 3", "cow")]
    [InlineData("barn 19 4, mill 18 1, meadow 0 2", "barn")]
    [InlineData("ship 12 4", "ship")]
    [InlineData("ship 12 4, sail 13 2", null)]
    [InlineData("", null)]
    public void A_tap_in_a_crowd_picks_the_most_important_thing(string things, string? picked)
    {
        // The listed layers win in their order, whatever the distance, and within one layer the
        // nearest thing wins: the cow at 3 before the hen at 5. A thing in an unlisted layer is
        // picked only if it is alone, as ship and sail together give nothing.
        foreach (var thing in things.Split(", ", StringSplitOptions.RemoveEmptyEntries))
        {
            var parts = thing.Split(' ');
            var body = new SceneObject(parts[0]) { Layer = int.Parse(parts[1]) }.Add<BoxCollider>();
            // Centred at (100, 100), each box reaches from 80 to 120, so the tap at (110, 100)
            // meets all of them.
            body.Size = new Vector3(40, 40, 0.1f);
            body.Transform.Position = new Vector3(100, 100, int.Parse(parts[2]));
        }

        // The finger then slides away from the things. Object and click point must stay those of
        // the place where it came down.
        Play("0 a 110,100; 0.1 a 300,300; 0.2 a up");
        Assert.Equal(picked, Last.PickedObject?.Name);
        Assert.Equal(picked is null ? Vector2.Zero : new Vector2(110, 100), new Vector2(MathF.Round(Last.ClickPoint.X), MathF.Round(Last.ClickPoint.Y)));
    }

    /// <summary>
    /// The arch covers x 52 to 148 and y 76 to 124. At (108, 84) it is see-through, so the hen
    /// behind it is picked. In the gap between its feet, with nothing behind, the arch still
    /// counts, but not in the empty corner beside its top.
    /// </summary>
    [Theory]
    [InlineData("its foot", 60, 84, "arch")]
    [InlineData("through it, where a hen sits", 108, 84, "hen")]
    [InlineData("through it, on nothing", 80, 84, "arch")]
    [InlineData("beside its top", 56, 120, null)]
    public void Of_pictures_that_overlap_the_one_that_is_seen_there_is_picked(string where, int x, int y, string? picked)
    {
        // The rows are listed from the bottom up: the first one holds the feet.
        Put("arch", 1, 100, 100, "#....#", ".#..#.", "..##..");
        Put("hen", 2, 108, 84, "#");

        Play($"0 a {x},{y}; 0.1 a up");
        Assert.True(picked == Last.PickedObject?.Name, $"{where} is {Last.PickedObject?.Name}");

        static void Put(string name, int depth, int x, int y, params string[] rows)
        {
            const int dot = 16;
            var picture = new Texture(rows[0].Length * dot, rows.Length * dot, new byte[rows[0].Length * dot * rows.Length * dot * 4]);
            // Only the fourth byte, the opacity, is set. For the arch, 96 pixels wide, pixel 100
            // is in pixel row 1 and column 4, so it takes the first sign of the first row, '#'.
            for (var i = 0; i < picture.Width * picture.Height; i++)
                picture.Pixels![i * 4 + 3] = rows[i / picture.Width / dot][i % picture.Width / dot] == '#' ? byte.MaxValue : byte.MinValue;

            var thing = new SceneObject(name);
            thing.Transform.Position = new Vector3(x, y, depth);
            thing.Add<SpriteRenderer>().Sprite = new Sprite(picture, new Rect(0, 0, picture.Width, picture.Height), new Vector2(0.5f), pixelsPerUnit: 1);
            // The box covers the see-through dots too, so a hit on it alone does not tell whether
            // the picture is seen there.
            thing.Add<BoxCollider>().Size = new Vector3(picture.Width, picture.Height, 0);
        }
    }

    [Fact]
    public void A_camera_that_is_off_or_gone_is_passed_over()
    {
        // The tree stands at the origin, which the main camera shows in the window's corner. A tap
        // in the middle can meet it only through the second camera.
        var tree = new SceneObject("tree").Add<BoxCollider>();
        tree.Size = new Vector3(20, 20, 1);
        var second = new SceneObject("second").Add<Camera>();
        (second.IsOrthographic, second.Transform.Position) = (true, new Vector3(0, 0, -10));
        recognizer.Picker.Add(second);

        Play("0 a 216,384; 0.1 a up");
        Assert.Equal((tree.SceneObject, second), (Last.PickedObject, Last.PickedCamera));

        // The camera is destroyed without being taken from the picker, which then has to pass over
        // it and find nothing.
        StageObject.Destroy(second);
        Play("0 a 216,384; 0.1 a up");
        Assert.Null(Last.PickedObject);
    }

    /// <summary>
    /// The longer of the two parts decides the axis and its sign the side: (-30, 20) is Left, (-20,
    /// 30) is Up, as y grows upwards.
    /// </summary>
    [Theory]
    [InlineData(0, 0, SwipeDirection.None)]
    [InlineData(-30, 20, SwipeDirection.Left)]
    [InlineData(30, -20, SwipeDirection.Right)]
    [InlineData(-20, 30, SwipeDirection.Up)]
    [InlineData(20, -30, SwipeDirection.Down)]
    public void A_swipe_goes_the_way_in_which_the_finger_moved_farthest(float x, float y, SwipeDirection direction)
    {
        var start = new Vector2(100, 200);
        Assert.Equal(direction, new TouchGesture { StartPosition = start, Position = start + new Vector2(x, y) }.SwipeDirection);
    }

    private void Play(string trace)
    {
        var start = Time.UnscaledNow;
        foreach (var step in trace.Split("; "))
        {
            var parts = step.Split(' ');
            // Times count from the start of the trace. The millisecond of tolerance absorbs
            // rounding in the added frame times, which could otherwise cost an extra frame. Steps
            // with the same time are reported in the same frame.
            while (Time.UnscaledNow - start < double.Parse(parts[0], CultureInfo.InvariantCulture) - 0.001)
                Frames();

            Move(parts[1][0], parts[2]);
        }

        // Gives the recognizer frames in which to handle the last step and report how the gesture
        // ends.
        Frames(3);
    }

    /// <summary>
    /// Where each finger that touches the screen was last. A finger with an entry moves, one
    /// without comes down.
    /// </summary>
    private readonly Dictionary<char, Vector2> down = [];

    private void Move(char finger, string where)
    {
        var kind = where switch
        {
            "up" => WindowEventKind.FingerUp,
            "lost" => WindowEventKind.FingerCanceled,
            _ => down.ContainsKey(finger) ? WindowEventKind.FingerMoved : WindowEventKind.FingerDown,
        };
        if (where.Contains(','))
        {
            var place = where.Split(',');
            down[finger] = new Vector2(int.Parse(place[0]), int.Parse(place[1]));
        }

        // "up" and "lost" name no place, so the last known one is reported. The entry may go only
        // after this, and a trace must put a finger down before it lifts it.
        Input.Report(new WindowEvent(kind, down[finger], finger));
        if (kind is WindowEventKind.FingerUp or WindowEventKind.FingerCanceled)
            down.Remove(finger);
    }
}
