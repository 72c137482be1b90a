using System.Numerics;

namespace Stage;

/// <summary>Turns touches into events for UI objects, and knows which object is selected.</summary>
public static class Pointers
{
    private static readonly Dictionary<int, PointerEvent> fingers = [];

    /// <summary>How far a finger moves before that counts as a drag, in pixels.</summary>
    public static float DragThreshold { get; set; } = 8;

    /// <summary>The object that gets keys, such as an input field; null for none.</summary>
    public static SceneObject? Selected { get; private set; }

    /// <summary>The topmost graphic that takes touches at a place of the screen, in pixels from the lower left.</summary>
    public static bool Pick(Vector2 screen, out PointerHit hit) => Picking.Find(screen, out hit);

    public static bool IsOverUI(Vector2 screen) => Pick(screen, out _);

    /// <summary>Whether the finger is down and came down on the UI.</summary>
    public static bool IsOverUI(int finger) => fingers.TryGetValue(finger, out var e) && e.IsDown && e.PressCamera is not null;

    /// <summary>The first UI object that a finger is over; null for none.</summary>
    public static SceneObject? Over(int finger) => fingers.TryGetValue(finger, out var e) && e.Over ? e.Over : null;

    public static void Select(SceneObject? next)
    {
        if (Selected == next)
            return;
        var last = Selected;
        Selected = next;
        if (last)
            Send<IDeselectHandler>(last!, null, static (handler, _) => handler.OnDeselect());
        if (next && Selected == next)
            Send<ISelectHandler>(next!, null, static (handler, _) => handler.OnSelect());
    }

    /// <summary>Selects nothing if the selected object belongs to that one.</summary>
    public static void DeselectIn(SceneObject outer)
    {
        if (IsWithin(Selected, outer))
            Select(null);
    }

    internal static void Press(int finger, Vector2 position)
    {
        if (!fingers.TryGetValue(finger, out var e))
            fingers[finger] = e = new PointerEvent(finger);
        if (e.IsDown)
            Release(finger, position);
        (e.IsDown, e.CanClick, e.IsDragging, e.IsCanceled) = (true, true, false, false);
        (e.Position, e.PressPosition, e.Delta) = (position, position, Vector2.Zero);

        var isHit = Pick(position, out var hit);
        e.PressCamera = isHit ? hit.Camera : null;
        Enter(e, isHit ? hit.Graphic.SceneObject : null);

        var selectable = FindHandler<ISelectHandler>(e.Over);
        if (selectable != Selected)
            Select(null);

        e.ClickTarget = FindHandler<IClickHandler>(e.Over);
        e.Pressed = FindHandler<IPressHandler>(e.Over) ?? e.ClickTarget;
        e.Dragged = FindHandler<IDragHandler>(e.Over);
        if (e.Pressed)
            Send<IPressHandler>(e.Pressed!, e, static (handler, e) => handler.OnPress(e));
        if (e.Dragged)
            Send<IDragPrepareHandler>(e.Dragged!, e, static (handler, e) => handler.OnDragPrepare(e));
    }

    internal static void Move(int finger, Vector2 position)
    {
        if (!fingers.TryGetValue(finger, out var e) || !e.IsDown || e.Position == position)
            return;
        e.Delta = position - e.Position;
        e.Position = position;
        Enter(e, Pick(position, out var hit) ? hit.Graphic.SceneObject : null);
        if (!e.Dragged)
            return;

        if (!e.IsDragging && Vector2.Distance(position, e.PressPosition) >= DragThreshold)
        {
            e.IsDragging = true;
            Send<IDragBeginHandler>(e.Dragged!, e, static (handler, e) => handler.OnDragBegin(e));
            // A button on a list lets go as soon as the finger pulls the list.
            if (e.Pressed != e.Dragged)
                EndPress(e);
        }
        if (e.IsDragging && e.Dragged)
            Send<IDragHandler>(e.Dragged!, e, static (handler, e) => handler.OnDrag(e));
    }

    internal static void Release(int finger, Vector2 position)
    {
        if (!fingers.TryGetValue(finger, out var e) || !e.IsDown)
            return;
        Move(finger, position);
        e.Delta = Vector2.Zero;
        var canClick = e.CanClick;
        EndPress(e);
        if (canClick && e.ClickTarget && FindHandler<IClickHandler>(e.Over) == e.ClickTarget)
            Send<IClickHandler>(e.ClickTarget!, e, static (handler, e) => handler.OnClick(e));
        else if (e.IsDragging && FindHandler<IDropHandler>(e.Over) is { } under)
            Send<IDropHandler>(under, e, static (handler, e) => handler.OnDrop(e));
        if (e.IsDragging && e.Dragged)
            Send<IDragEndHandler>(e.Dragged!, e, static (handler, e) => handler.OnDragEnd(e));
        Enter(e, null);
        (e.IsDown, e.IsDragging, e.Dragged, e.ClickTarget) = (false, false, null, null);
    }

    internal static void Scroll(Vector2 position, Vector2 turns)
    {
        if (!Pick(position, out var hit) || FindHandler<IScrollHandler>(hit.Graphic.SceneObject) is not { } target)
            return;
        wheel.Position = position;
        wheel.Scroll = turns;
        Send<IScrollHandler>(target, wheel, static (handler, e) => handler.OnScroll(e));
    }

    /// <summary>Passes on what the fingers have done since the last frame.</summary>
    internal static void Update()
    {
        for (var i = 0; i < Input.Touches.Count; i++)
            Follow(Input.Touches[i]);
        if (Input.Wheel != Vector2.Zero)
            Scroll(Input.MousePosition, Input.Wheel);
        TellSelected();
    }

    private static void Follow(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Began)
            Press(touch.Finger, touch.Start);
        if (touch.IsDown)
        {
            Move(touch.Finger, touch.Position);
            return;
        }
        // A touch that the system broke off was not meant as a tap.
        if (touch.Phase == TouchPhase.Canceled && fingers.TryGetValue(touch.Finger, out var e))
            (e.CanClick, e.IsCanceled) = (false, true);
        Release(touch.Finger, touch.Position);
    }

    private static void TellSelected()
    {
        if (Selected is null)
            return;
        if (Selected is { ActiveInHierarchy: true })
            Send<IUpdateSelectedHandler>(Selected, null, static (handler, _) => handler.OnUpdateSelected());
        else
            Select(null);
    }

    internal static void Reset()
    {
        fingers.Clear();
        Selected = null;
    }

    private static readonly PointerEvent wheel = new(0);

    private static void EndPress(PointerEvent e)
    {
        if (e.Pressed)
            Send<IReleaseHandler>(e.Pressed!, e, static (handler, e) => handler.OnRelease(e));
        e.Pressed = null;
        e.CanClick = false;
    }

    /// <summary>Tells the objects that the finger left and those that it entered; what holds both is told nothing.</summary>
    private static void Enter(PointerEvent e, SceneObject? next)
    {
        e.Over = next;
        if (e.Entered == next)
            return;
        var last = e.Entered;
        e.Entered = next;
        for (var at = last; at is not null && !IsWithin(next, at); at = at.Parent)
            Send<IExitHandler>(at, e, static (handler, e) => handler.OnExit(e));
        for (var at = next; at is not null && !IsWithin(last, at); at = at.Parent)
            Send<IEnterHandler>(at, e, static (handler, e) => handler.OnEnter(e));
    }

    private static bool IsWithin(SceneObject? thing, SceneObject outer)
    {
        for (; thing is not null; thing = thing.Parent)
            if (thing == outer)
                return true;
        return false;
    }

    /// <summary>The object itself or the nearest one above it with a component of the kind.</summary>
    private static SceneObject? FindHandler<T>(SceneObject? from) where T : class
    {
        for (var at = from; at is not null; at = at.Parent)
        {
            var components = at.ComponentList;
            for (var i = 1; i < components.Count; i++)
                if (components[i] is T && components[i].IsActive)
                    return at;
        }
        return null;
    }

    private static void Send<T>(SceneObject target, PointerEvent? e, Action<T, PointerEvent> call) where T : class
    {
        var components = target.ComponentList;
        for (var i = 1; i < components.Count; i++)
        {
            if (components[i] is not T handler || !components[i].IsActive)
                continue;
            try
            {
                call(handler, e!);
            }
            catch (Exception failure)
            {
                Guard.Report(components[Math.Min(i, components.Count - 1)], failure);
            }
        }
    }
}
