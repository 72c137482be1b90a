/*
 * Sorts each frame's touches into gestures in three passes. Fingers that have just come down get a
 * record and a pick, then the first two that are down are measured together for pinch and twist,
 * and last each finger with a record is stepped through its FingerState. The passes need this
 * order, since the later ones read the records and the UI flag that Begin sets. Gestures leave
 * through Tell, which calls Recognized at once with the live record, so later frames overwrite
 * what a listener was given.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Tells taps, drags, pinches and the like apart, and what in the scene they are meant for.</summary>
internal sealed class GestureRecognizer : Behaviour
{
    /// <summary>A finger that has moved no farther, in pixels, has not moved.</summary>
    private const float Tolerance = 15;

    /// <summary>Seconds after which a finger does not tap any more.</summary>
    private const float ShortTapTime = 0.2f;

    /// <summary>The least change between two fingers that counts, in pixels and in degrees.</summary>
    private const float MinPinch = 0.1f;
    private const float MinTwist = 0.1f;

    /// <summary>Seconds without a turn of the mouse wheel after which its pinch has ended.</summary>
    private const float WheelPause = 0.2f;

    /// <summary>
    /// The index is the finger's number. A record is reused by the next touch of that finger, so
    /// Begin must reset what belongs to one touch.
    /// </summary>
    private readonly List<(TouchGesture Gesture, FingerState State)> fingers = [];
    /// <summary>
    /// The one record for pinch and twist, by fingers or wheel. Nothing is picked for it, so its
    /// PickedObject stays null.
    /// </summary>
    private readonly TouchGesture both = new();
    private bool isPinching, isTwisting;
    /// <summary>
    /// The unscaled time before which PinchEnd is held back.
    /// </summary>
    private double pinchEnd;

    /// <summary>Called for every gesture.</summary>
    public Action<GestureKind, TouchGesture>? Recognized { get; set; }

    /// <summary>Seconds until a resting finger makes a long tap.</summary>
    public float LongTapTime { get; set; } = 1;

    /// <summary>Whether a finger that moves swipes instead of dragging.</summary>
    public bool PrefersSwipes { get; set; }

    public ScenePicker Picker { get; } = new();

    protected override void OnStart()
    {
        if (Camera.Main is { } main)
            Picker.Add(main);
    }

    protected override void OnUpdate()
    {
        var touches = Input.Touches;
        for (var i = 0; i < touches.Count; i++)
        {
            // Fingers that land in the same frame must all have their records before two of them
            // are measured.
            if (touches[i].Phase == TouchPhase.Began)
                Begin(touches[i]);
        }

        var areTwo = FollowTwoFingers(touches);
        for (var i = 0; i < touches.Count; i++)
            FollowFinger(touches[i], touches.Count, areTwo);
    }

    private void Begin(in Touch touch)
    {
        // Fills any gap below the finger's number: if finger 2 is the first to come, records 0, 1
        // and 2 are made.
        while (fingers.Count <= touch.Finger)
            fingers.Add((new TouchGesture { FingerIndex = fingers.Count }, FingerState.Undecided));

        var gesture = fingers[touch.Finger].Gesture;
        (gesture.StartPosition, gesture.Position) = (touch.Start, touch.Start);
        (gesture.IsOverUIElement, gesture.UIElement) = (Pointers.IsOverUI(touch.Finger) || Picker.IsOverControl(touch.Start), Pointers.Over(touch.Finger));
        // The ray goes through Position, so that had to be set to the start before. The pick then
        // stands for the whole touch, wherever the finger goes.
        Picker.Pick(gesture);
        fingers[touch.Finger] = (gesture, FingerState.Undecided);
    }

    private void FollowFinger(in Touch touch, int count, bool isOneOfTwo)
    {
        // One that came down before the game listened.
        if (touch.Finger >= fingers.Count)
            return;

        var (gesture, state) = fingers[touch.Finger];
        (gesture.Position, gesture.DeltaPosition, gesture.TouchCount) = (touch.Position, touch.Delta, count);
        (gesture.ActionTime, gesture.DeltaTime) = ((float)(Time.UnscaledNow - touch.StartTime), Time.UnscaledDelta);
        gesture.IsCanceled = touch.Phase == TouchPhase.Canceled;

        if (!touch.IsDown)
        {
            // The slot is reset for the next touch, while Release still judges by the old state.
            fingers[touch.Finger] = (gesture, FingerState.Undecided);
            Release(gesture, state, touch);
        }
        else if (isOneOfTwo)
        {
            // With two fingers down, a third one joins as well. A drag or long tap under way is
            // ended here, once, because the state is Joined from then on.
            fingers[touch.Finger] = (gesture, FingerState.Joined);
            Interrupt(gesture, state);
            // The start moves along, but only after the end was told with the old one. When one
            // finger is left, it must go more than Tolerance from here to drag, so it does not
            // jump.
            gesture.StartPosition = touch.Position;
        }
        else
        {
            // Told in each frame in which the finger is down without a second one, not just in the
            // first.
            Tell(GestureKind.TouchDown, gesture);
            fingers[touch.Finger] = (gesture, Hold(gesture, state, isStill: touch.Delta == Vector2.Zero));
        }
    }

    /// <summary>A finger stays down for another frame.</summary>
    private FingerState Hold(TouchGesture gesture, FingerState state, bool isStill)
    {
        // Measured from the start, not since the last frame; exactly 15 pixels is still no move.
        var hasMoved = gesture.SwipeLength > Tolerance;
        switch (state)
        {
            case FingerState.Dragging:
                Tell(PrefersSwipes ? GestureKind.Swipe : GestureKind.Drag, gesture);
                return state;
            case FingerState.LongTapping:
                // The finger goes back to Undecided with its start unchanged, so if it is still
                // beyond Tolerance in the next frame, a drag starts then.
                Tell(hasMoved ? GestureKind.LongTapEnd : GestureKind.LongTap, gesture);
                return hasMoved ? FingerState.Undecided : state;
            // Undecided, ShortTapped and Joined fingers get here. It must stand before the Joined
            // case, or a finger left over from a pair could never drag.
            case var _ when hasMoved:
                Tell(PrefersSwipes ? GestureKind.SwipeStart : GestureKind.DragStart, gesture);
                return FingerState.Dragging;
            case FingerState.Joined:
                return state;
        }

        // The new state keeps this from being told twice, and also keeps Release from telling a
        // tap.
        if (isStill && state == FingerState.Undecided && gesture.ActionTime >= ShortTapTime)
        {
            Tell(GestureKind.ShortTap, gesture);
            state = FingerState.ShortTapped;
        }

        // Only a frame without any movement can start a long tap, so a trembling finger delays it.
        // With a LongTapTime of 0.2 or less, ShortTap and LongTapStart come in the same frame.
        if (!isStill || gesture.ActionTime < LongTapTime)
            return state;

        Tell(GestureKind.LongTapStart, gesture);
        return FingerState.LongTapping;
    }

    private void Release(TouchGesture gesture, FingerState state, in Touch touch)
    {
        Interrupt(gesture, state);
        // A canceled touch never taps, nor does one that was joined or has told a short tap;
        // TouchUp follows in any case.
        if (state == FingerState.Undecided && touch.Phase == TouchPhase.Ended && gesture.SwipeLength <= Tolerance)
            Tell(touch.TapCount > 1 ? GestureKind.DoubleTap : GestureKind.SimpleTap, gesture);

        Tell(GestureKind.TouchUp, gesture);
    }

    private void Interrupt(TouchGesture gesture, FingerState state)
    {
        if (state == FingerState.Dragging)
            Tell(PrefersSwipes ? GestureKind.SwipeEnd : GestureKind.DragEnd, gesture);
        else if (state == FingerState.LongTapping)
            Tell(GestureKind.LongTapEnd, gesture);
    }

    /// <summary>Follows the first two fingers, or the mouse wheel in their place. Answers whether there are two.</summary>
    private bool FollowTwoFingers(IReadOnlyList<Touch> touches)
    {
        int first = -1, second = -1;
        for (var i = 0; i < touches.Count && second < 0; i++)
        {
            // With fingers down at 0 and 2, the pair goes from (-1, -1) to (0, -1) to (0, 2),
            // which ends the loop.
            if (touches[i].IsDown)
                (first, second) = first < 0 ? (i, -1) : (first, i);
        }

        var areTwo = second >= 0;
        if (areTwo)
            Measure(touches[first], touches[second], touches.Count);
        else if (Input.Wheel.Y != 0)
            MeasureWheel();

        // Both run even when nothing was measured, because that is when the end of a pinch or
        // twist is told.
        Pinch(areTwo);
        Twist(areTwo);
        return areTwo;
    }

    private void Measure(in Touch first, in Touch second, int count)
    {
        var between = second.Position - first.Position;
        // Taking off how much the fingers moved against each other gives the line between them in
        // the last frame.
        var before = between - (second.Delta - first.Delta);
        // Cross and dot product give the signed angle from the old line to the new: (100, 0) to
        // (100, 10) is atan2(1000, 10000), about 5.7 degrees.
        both.TwistAngle = float.RadiansToDegrees(MathF.Atan2(before.X * between.Y - before.Y * between.X, Vector2.Dot(before, between)));
        both.TwoFingerDistance = between.Length();

        (both.TouchCount, both.DeltaTime) = (count, Time.UnscaledDelta);
        both.StartPosition = (first.Start + second.Start) / 2;
        both.Position = (first.Position + second.Position) / 2;
        // Opposite ways cancel out: (4, 0) and (-4, 0) make a pinch whose middle rests.
        both.DeltaPosition = (first.Delta + second.Delta) / 2;
        // Counts from the later finger, when the two became a pair.
        both.ActionTime = (float)(Time.UnscaledNow - Math.Max(first.StartTime, second.StartTime));
        // One finger that came down on the UI is enough for Tell to drop the pinch and twist of
        // both.
        both.IsOverUIElement = IsOverUI(first) || IsOverUI(second);
    }

    private void MeasureWheel()
    {
        (both.TouchCount, both.DeltaTime, both.ActionTime) = (0, Time.UnscaledDelta, 0);
        (both.StartPosition, both.Position, both.DeltaPosition) = (Input.MousePosition, Input.MousePosition, Vector2.Zero);
        both.IsOverUIElement = Pointers.IsOverUI(Input.MousePosition);
    }

    private void Pinch(bool areTwo)
    {
        both.DeltaPinch = Input.Pinch;
        if (MathF.Abs(both.DeltaPinch) >= MinPinch)
        {
            isPinching = true;
            // A wheel turn at 5.0 seconds allows the end at 5.2, and each further turn puts it
            // off, so a run of turns is one pinch. With fingers, the end waits only until fewer
            // than two are down.
            pinchEnd = Time.UnscaledNow + (areTwo ? 0 : WheelPause);
            Tell(both.DeltaPinch < 0 ? GestureKind.PinchIn : GestureKind.PinchOut, both);
        }
        else if (isPinching && !areTwo && Time.UnscaledNow >= pinchEnd)
        {
            isPinching = false;
            Tell(GestureKind.PinchEnd, both);
        }
    }

    private void Twist(bool areTwo)
    {
        // TwistAngle keeps its last value once the fingers are gone, so it counts only while there
        // are two. Two resting fingers do not end the twist.
        if (areTwo && MathF.Abs(both.TwistAngle) >= MinTwist)
        {
            isTwisting = true;
            Tell(GestureKind.Twist, both);
        }
        else if (isTwisting && !areTwo)
        {
            isTwisting = false;
            Tell(GestureKind.TwistEnd, both);
        }
    }

    /// <summary>
    /// A finger without a record counts as not being on the UI.
    /// </summary>
    private bool IsOverUI(in Touch touch) => touch.Finger < fingers.Count && fingers[touch.Finger].Gesture.IsOverUIElement;

    /// <summary>What is done on the UI is not meant for the scene; only its drags and releases are told, by names of their own.</summary>
    private void Tell(GestureKind kind, TouchGesture gesture)
    {
        if (!gesture.IsOverUIElement)
            Recognized?.Invoke(kind, gesture);
        else if (kind == GestureKind.TouchUp)
            Recognized?.Invoke(GestureKind.UIElementTouchUp, gesture);
        else if (kind == GestureKind.Drag)
            Recognized?.Invoke(GestureKind.UIElementDrag, gesture);
    }
}
