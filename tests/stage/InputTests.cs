/*
 * Checks how raw events of mouse, fingers, wheel and keyboard become the state that Input shows
 * during one frame. Hand plays the user: its calls gather until the next Frames turns them into
 * touches, keys and text, so the tests alternate between the two. Input and Screen are static,
 * which is why the tests share a collection and do not run side by side.
 */
using System.Numerics;
using Stage;

namespace Tests.Stage;

[Collection("stage")]
public sealed class InputTests : PictureFixture
{
    [Fact]
    public void A_mouse_click_within_one_frame_is_a_tap_of_a_finger()
    {
        Hand.MoveMouse(new Vector2(100, 68));
        Hand.PressMouse();
        Hand.ReleaseMouse();

        Frames();
        var touch = Assert.Single(Input.Touches);
        // The mouse counts y from the top and a touch from the bottom: 68 and 700 are the same
        // place in a picture 768 high.
        Assert.Equal((0, TouchPhase.Began, new Vector2(100, 700), 1), (touch.Finger, touch.Phase, touch.Position, touch.TapCount));
        Assert.True(Input.WasMousePressed(0));
        // The release fell into the same frame as the press but is shown one frame later, so that
        // a quick tap has both a Began and an Ended.
        Frames();
        Assert.Equal(TouchPhase.Ended, Assert.Single(Input.Touches).Phase);
        Assert.False(Input.IsMouseDown(0));
        Frames();
        Assert.Empty(Input.Touches);

        Hand.PressMouse();
        Frames();
        Assert.Equal(2, Input.Touches[0].TapCount);
    }

    [Fact]
    public void Two_fingers_have_numbers_ways_and_a_spread()
    {
        Hand.Touch(5, new Vector2(100, 100), TouchPhase.Began);
        Frames();
        Hand.Touch(9, new Vector2(200, 100), TouchPhase.Began);
        Frames();
        Hand.Touch(9, new Vector2(230, 100), TouchPhase.Moved);
        Hand.Touch(9, new Vector2(250, 100), TouchPhase.Moved);
        Frames();

        Assert.Equal([0, 1], Input.Touches.Select(t => t.Finger));
        Assert.Equal([TouchPhase.Stationary, TouchPhase.Moved], Input.Touches.Select(t => t.Phase));
        // Both moves fall into one frame and add up, from 200 to 250. The fingers' distance grows
        // from 100 to 150, so Pinch is 50 as well.
        Assert.Equal(50, Input.Touches[1].Delta.X, 0.01);
        Assert.Equal(200, Input.Touches[1].Start.X, 0.01);
        Assert.Equal(50, Input.Pinch, 0.01);
        Assert.Equal(100, Input.MousePosition.X, 0.01);

        // The first number is free again when its finger has left.
        Hand.Touch(5, new Vector2(100, 100), TouchPhase.Ended);
        // One frame shows the finger as Ended, and the next drops it and frees its number.
        Frames(2);
        Hand.Touch(6, new Vector2(300, 100), TouchPhase.Began);
        Frames();
        Assert.Equal([1, 0], Input.Touches.Select(t => t.Finger));
    }

    [Fact]
    public void The_wheel_stands_in_for_a_pinch()
    {
        Hand.TurnWheel(-1);
        Frames();
        Assert.Equal(-1, Input.Wheel.Y);
        Assert.True(Input.Pinch < 0);
        Frames();
        Assert.Equal(0, Input.Pinch);
    }

    [Fact]
    public void Typing_keeps_the_order_of_keys_and_text()
    {
        Hand.Type("农场");
        Hand.PressKey(Key.Backspace);
        Hand.ReleaseKey(Key.Backspace);
        Hand.Type("ab");
        Frames();
        // Text and keys share one list, where an entry with Key.None stands for text.
        Assert.Equal(["农场", "Backspace", "ab"], Input.Typed.Select(k => k.Key == Key.None ? k.Text : k.Key.ToString()));
        Assert.True(Input.WasPressed(Key.Backspace));
        Assert.False(Input.IsDown(Key.Backspace));

        Hand.PressKey(Key.W);
        Frames();
        Assert.Equal(1, Input.Axis("Vertical"));
    }

    [Fact]
    public void A_lost_focus_breaks_off_what_was_held()
    {
        Hand.PressMouse();
        Hand.PressKey(Key.Left);
        Frames(2);
        Screen.TellFocus(false);
        Frames();
        // Canceled instead of Ended keeps a lost focus from looking like a finished tap.
        Assert.Equal(TouchPhase.Canceled, Assert.Single(Input.Touches).Phase);
        Assert.False(Input.IsDown(Key.Left));
    }

    [Fact]
    public void The_window_can_take_another_size_and_keeps_what_was_copied()
    {
        MakeCamera().Background = new Color(0, 1, 0);
        var told = 0;
        Screen.Resized += () => told++;
        Screen.Resize(600, 500);
        Frames();
        Assert.Equal((new Vector2(600, 500), 1), (Screen.Size, told));
        // This is the last pixel of the new size, so it is green only if the picture has followed
        // the window.
        Assert.Equal("00ff00", ColorAt(Rendering.Screen!, 599, 499));

        Screen.Clipboard = "wheat 小麦";
        Assert.Equal("wheat 小麦", Screen.Clipboard);
    }
}
