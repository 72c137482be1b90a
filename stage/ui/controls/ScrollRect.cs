using System.Numerics;

namespace Stage;

/// <summary>Shows a part of something larger, which fingers, wheel and scrollbars move.</summary>
/// <remarks>A drag across the direction in which it scrolls is handed to the next scroll rect above.</remarks>
public class ScrollRect : Behaviour, IDragPrepareHandler, IDragBeginHandler, IDragHandler, IDragEndHandler, IScrollHandler
{
    /// <summary>Canvas units for one notch of the wheel.</summary>
    private const float WheelStep = 80;

    /// <summary>How often a derived list may change its items in one measurement; one that never has enough goes on in the next.</summary>
    private const int MaxItemRounds = 100;

    private ScrollRect? dragTaker;
    private Vector2 dragStart, finger, contentStart, lastPosition, velocity;
    private Rect view, content, lastView, lastContent;
    private bool isDragging, areBarsStale;

    /// <summary>What is moved.</summary>
    public RectTransform? Content
    {
        get;
        set
        {
            field = value;
            if (value is null)
                return;
            value.IsScrolled = true;
            value.Drawer?.MarkTree();
        }
    }

    /// <summary>The rectangle through which the content is seen; the object's own unless set.</summary>
    public RectTransform? Viewport { get => field is { IsDestroyed: false } ? field : SceneObject.UseRect(); set; }

    public bool ScrollsHorizontally { get; set; } = true;

    public bool ScrollsVertically { get; set; } = true;

    public MovementType Movement { get; set; } = MovementType.Elastic;

    /// <summary>About how many seconds the content takes to spring back.</summary>
    public float Elasticity { get; set; } = 0.1f;

    /// <summary>Whether the content moves on after the finger has left it.</summary>
    public bool HasInertia { get; set; } = true;

    /// <summary>The share of its speed that the content keeps after a second.</summary>
    public float DecelerationRate { get; set; } = 0.135f;

    public float ScrollSensitivity { get; set; } = 1;

    public Scrollbar? HorizontalScrollbar { get; set => SetBar(ref field, value, MoveByHorizontalBar); }

    public Scrollbar? VerticalScrollbar { get; set => SetBar(ref field, value, MoveByVerticalBar); }

    public ScrollbarVisibility HorizontalScrollbarVisibility { get; set; }

    public ScrollbarVisibility VerticalScrollbarVisibility { get; set; }

    /// <summary>The room between view and bar where the view makes room for it.</summary>
    public float HorizontalScrollbarSpacing { get; set; }

    public float VerticalScrollbarSpacing { get; set; }

    /// <summary>The place of the view in the content, see <see cref="NormalizedPosition"/>.</summary>
    [NoTemplate]
    public Listeners<Vector2> Changed { get; } = new();

    /// <summary>Canvas units a second.</summary>
    [NoTemplate]
    public Vector2 Velocity { get => velocity; set => velocity = value; }

    /// <summary>From 0, 0 at the lower left end of the content to 1, 1 at the upper right.</summary>
    [NoTemplate]
    public Vector2 NormalizedPosition => new(HorizontalNormalizedPosition, VerticalNormalizedPosition);

    [NoTemplate]
    public float HorizontalNormalizedPosition { get => NormalizedAlong(Axis.Horizontal); set => MoveToNormalized(value, Axis.Horizontal); }

    [NoTemplate]
    public float VerticalNormalizedPosition { get => NormalizedAlong(Axis.Vertical); set => MoveToNormalized(value, Axis.Vertical); }

    /// <summary>The view, and the content as of the last measurement, in the viewport's space.</summary>
    protected (Rect View, Rect Content) Areas => (view, content);

    /// <summary>Scales how far content follows a finger past its end.</summary>
    protected virtual float RubberScale => 1;

    public void StopMovement() => velocity = Vector2.Zero;

    /// <summary>Lets the content rest at another place. A finger that drags it goes on from there.</summary>
    public void PlaceContent(Vector2 position)
    {
        StopMovement();
        Content!.AnchoredPosition = contentStart = lastPosition = position;
        dragStart = finger;
    }

    public virtual void OnDragPrepare(PointerEvent e) => StopMovement();

    public virtual void OnDragBegin(PointerEvent e)
    {
        var way = e.Position - e.PressPosition;
        var isAcross = MathF.Abs(way.X) > MathF.Abs(way.Y) ? !ScrollsHorizontally : !ScrollsVertically;
        dragTaker = isAcross ? SceneObject.Parent?.GetInParents<ScrollRect>() : null;
        if (dragTaker is { } taker)
        {
            taker.OnDragBegin(e);
            return;
        }
        // From where the finger was before it became a drag: a fast one has gone far in its first step.
        if (Content is null || !Viewport!.TryScreenToLocal(e.Position - e.Delta, e.PressCamera, out dragStart))
            return;
        Measure();
        (finger, contentStart, isDragging) = (dragStart, Content.AnchoredPosition, true);
    }

    public virtual void OnDrag(PointerEvent e)
    {
        if (dragTaker is { } taker)
        {
            taker.OnDrag(e);
            return;
        }
        if (!isDragging || Content is null || !Viewport!.TryScreenToLocal(e.Position, e.PressCamera, out finger))
            return;
        Measure();
        var position = contentStart + finger - dragStart;
        var excess = Excess(position - Content.AnchoredPosition);
        position += excess;
        if (Movement == MovementType.Elastic)
            position -= new Vector2(GiveWay(excess.X, view.Width), GiveWay(excess.Y, view.Height)) * RubberScale;
        SetContentAnchoredPosition(position);
    }

    public virtual void OnDragEnd(PointerEvent e)
    {
        dragTaker?.OnDragEnd(e);
        dragTaker = null;
        isDragging = false;
    }

    public virtual void OnScroll(PointerEvent e)
    {
        if (Content is null)
            return;
        Measure();
        // A wheel that only goes up and down moves a list that only goes left and right all the same.
        var turns = ScrollsVertically || e.Scroll.X != 0 ? e.Scroll * new Vector2(1, -1) : new Vector2(-e.Scroll.Y, 0);
        var step = turns * WheelStep * ScrollSensitivity;
        SetContentAnchoredPosition(Content.AnchoredPosition + step + Excess(step));
        StopMovement();
    }

    protected internal override void OnDisable()
    {
        isDragging = false;
        StopMovement();
    }

    protected internal override void OnLateUpdate()
    {
        if (Content is not { IsDestroyed: false })
            return;
        Layout.RebuildMarked();
        Measure();
        var seconds = Time.UnscaledDelta;
        if (!isDragging)
            Glide(seconds);
        else if (HasInertia && seconds > 0)
            velocity = Vector2.Lerp(velocity, (Content.AnchoredPosition - lastPosition) / seconds, Math.Min(1, seconds * 10));
        // What has glided into view is there in this very picture.
        if (Content.AnchoredPosition != lastPosition)
            Measure();

        if (areBarsStale || view != lastView || content != lastContent || Content.AnchoredPosition != lastPosition)
        {
            areBarsStale = false;
            ShowBars();
            Changed.Invoke(this, NormalizedPosition);
        }
        (lastView, lastContent, lastPosition) = (view, content, Content.AnchoredPosition);
    }

    /// <summary>Derived lists add and remove items here; both areas are in the viewport's space. Answers whether anything has changed.</summary>
    protected virtual bool UpdateItems(Rect view, Rect content) => false;

    protected virtual void SetContentAnchoredPosition(Vector2 position)
    {
        var now = Content!.AnchoredPosition;
        position = new Vector2(ScrollsHorizontally ? position.X : now.X, ScrollsVertically ? position.Y : now.Y);
        if (position == now)
            return;
        Content.AnchoredPosition = position;
        Measure(updatesItems: false);
    }

    /// <summary>Moves the content without a visible jump, where items were added or removed in front of what is seen.</summary>
    protected void ShiftContent(Vector2 by)
    {
        Content!.AnchoredPosition += by;
        contentStart += by;
        lastPosition += by;
    }

    /// <summary>The place of the view along an axis, from 0 to 1.</summary>
    protected virtual float NormalizedAlong(int axis)
    {
        Measure(updatesItems: false);
        var hidden = content.Size[axis] - view.Size[axis];
        return hidden <= 0.01f ? view.Min[axis] > content.Min[axis] ? 1 : 0 : (view.Min[axis] - content.Min[axis]) / hidden;
    }

    /// <summary>How long the whole content is along an axis, with what a derived list has left out.</summary>
    protected virtual float LengthAlong(int axis) => content.Size[axis];

    protected virtual void MoveToNormalized(float share, int axis)
    {
        if (Content is null)
            return;
        Layout.RebuildMarked();
        Measure(updatesItems: false);
        var position = Content.AnchoredPosition;
        position[axis] += view.Min[axis] - share * (content.Size[axis] - view.Size[axis]) - content.Min[axis];
        velocity[axis] = 0;
        if (MathF.Abs(position[axis] - Content.AnchoredPosition[axis]) > 0.01f)
        {
            Content.AnchoredPosition = position;
            Measure(updatesItems: false);
        }
    }

    /// <summary>Finds view and content. Content that is smaller than the view counts as filling it.</summary>
    protected void Measure(bool updatesItems = true)
    {
        if (Content is not { IsDestroyed: false } moved)
            return;
        var viewport = Viewport!;
        view = viewport.Rect;
        content = AreaIn(viewport, moved);
        for (var round = 0; updatesItems && round < MaxItemRounds && UpdateItems(view, content); round++)
        {
            Layout.RebuildMarked();
            content = AreaIn(viewport, moved);
        }
        var lacking = Vector2.Max(view.Size - content.Size, Vector2.Zero);
        // Content that is turned upside down hangs by the opposite edge.
        var turned = Vector2.Transform(moved.Pivot - new Vector2(0.5f), moved.LocalRotation) + new Vector2(0.5f);
        content = new Rect(content.Min - lacking * turned, content.Size + lacking);
    }

    private static Rect AreaIn(RectTransform viewport, RectTransform moved)
    {
        if (moved.Parent == viewport && moved.LocalRotation.IsIdentity)
        {
            var scale = new Vector2(moved.LocalScale.X, moved.LocalScale.Y);
            return new Rect(new Vector2(moved.LocalPosition.X, moved.LocalPosition.Y) + moved.Rect.Min * scale, moved.Size * scale);
        }
        return CanvasTree.Transform(moved.Rect, moved.LocalToWorld * viewport.WorldToLocal);
    }

    /// <summary>How far the content has to be moved back after a step for its ends not to come into view.</summary>
    private Vector2 Excess(Vector2 step)
    {
        var excess = Vector2.Zero;
        if (Movement == MovementType.Unrestricted)
            return excess;
        for (var axis = 0; axis < 2; axis++)
        {
            if (!(axis == Axis.Horizontal ? ScrollsHorizontally : ScrollsVertically))
                continue;
            var (min, max) = (content.Min[axis] + step[axis], content.Max[axis] + step[axis]);
            if (min > view.Min[axis] + 0.001f)
                excess[axis] = view.Min[axis] - min;
            else if (max < view.Max[axis] - 0.001f)
                excess[axis] = view.Max[axis] - max;
        }
        return excess;
    }

    /// <summary>Lets the content spring back and run out.</summary>
    private void Glide(float seconds)
    {
        var excess = Excess(Vector2.Zero);
        if (seconds <= 0 || (excess == Vector2.Zero && velocity == Vector2.Zero))
            return;
        var position = Content!.AnchoredPosition;
        for (var axis = 0; axis < 2; axis++)
        {
            if (Movement == MovementType.Elastic && excess[axis] != 0)
            {
                var speed = velocity[axis];
                position[axis] = Spring.Approach(position[axis], position[axis] + excess[axis], ref speed, Elasticity, seconds);
                velocity[axis] = MathF.Abs(speed) < 1 ? 0 : speed;
                // The last part of a pixel would take for ever.
                if (MathF.Abs(excess[axis]) < 0.1f && velocity[axis] == 0)
                    position[axis] = Content.AnchoredPosition[axis] + excess[axis];
            }
            else if (HasInertia)
            {
                velocity[axis] *= MathF.Pow(DecelerationRate, seconds);
                if (MathF.Abs(velocity[axis]) < 1)
                    velocity[axis] = 0;
                position[axis] += velocity[axis] * seconds;
            }
            else
                velocity[axis] = 0;
        }
        if (Movement == MovementType.Clamped)
            position += Excess(position - Content.AnchoredPosition);
        SetContentAnchoredPosition(position);
    }

    /// <summary>How far content that is pulled past its end by a way follows the finger.</summary>
    private static float GiveWay(float excess, float size) =>
        size <= 0 ? 0 : (1 - 1 / (MathF.Abs(excess) * 0.55f / size + 1)) * size * MathF.Sign(excess);

    private void ShowBars()
    {
        ShowBar(HorizontalScrollbar, Axis.Horizontal, HorizontalScrollbarVisibility, HorizontalScrollbarSpacing);
        ShowBar(VerticalScrollbar, Axis.Vertical, VerticalScrollbarVisibility, VerticalScrollbarSpacing);
    }

    private void ShowBar(Scrollbar? bar, int axis, ScrollbarVisibility visibility, float spacing)
    {
        if (!bar)
            return;
        bar!.Show(NormalizedAlong(axis), view.Size[axis] / Math.Max(LengthAlong(axis), 0.001f));
        if (visibility == ScrollbarVisibility.Permanent)
            return;
        var isNeeded = LengthAlong(axis) > view.Size[axis] + 0.01f;
        bar.SceneObject.SetActive(isNeeded);
        if (visibility != ScrollbarVisibility.AutoHideAndExpandViewport || Viewport == Transform)
            return;
        var room = isNeeded ? bar.SceneObject.UseRect().Size[1 - axis] + spacing : 0;
        // Bars stand at the right and at the bottom.
        if (axis == Axis.Vertical)
            Viewport!.OffsetMax = Viewport.OffsetMax with { X = -room };
        else
            Viewport!.OffsetMin = Viewport.OffsetMin with { Y = room };
    }

    private void SetBar(ref Scrollbar? field, Scrollbar? bar, Action<float> follow)
    {
        areBarsStale = true;
        field?.Changed.Remove(follow);
        field = bar;
        field?.Changed.Add(follow);
    }

    private void MoveByHorizontalBar(float value) => HorizontalNormalizedPosition = value;

    private void MoveByVerticalBar(float value) => VerticalNormalizedPosition = value;
}
