/*
 * Names the gestures that GestureRecognizer reports; InputManager.Forward turns each value into
 * the event of the matching name.
 */
namespace BrixGame;

/// <summary>What fingers can do.</summary>
internal enum GestureKind
{
    SimpleTap,
    DoubleTap,
    LongTap,
    LongTapStart,
    LongTapEnd,
    DragStart,
    Drag,
    DragEnd,
    SwipeStart,
    Swipe,
    SwipeEnd,
    Twist,
    TwistEnd,
    PinchIn,
    PinchOut,
    PinchEnd,
    TouchDown,
    TouchUp,
    ShortTap,
    UIElementTouchUp,
    UIElementDrag,
}
