using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A stick on the screen. Its own rectangle takes the finger, the disc in it shows the way that the stick can go.</summary>
public sealed class TouchStick : Behaviour, IPressHandler, IDragHandler, IReleaseHandler
{
    private static readonly (Vector2 Min, Vector2 Max)[] areas =
    [
        (default, default),
        (new(0, 0), new(1, 1)),
        (new(0, 0), new(0.5f, 1)),
        (new(0.5f, 0), new(1, 1)),
        (new(0, 0.5f), new(1, 1)),
        (new(0, 0), new(1, 0.5f)),
        (new(0, 0.5f), new(0.5f, 1)),
        (new(0.5f, 0.5f), new(1, 1)),
        (new(0, 0), new(0.5f, 0.5f)),
        (new(0.5f, 0), new(1, 0.5f)),
    ];

    private Vector2 axis;
    private bool isPlaced;

    public event Action? MoveStarted, MoveEnded;

    /// <summary>Raised while the stick is away from its middle, with its <see cref="Axis"/>.</summary>
    public event Action<Vector2>? Moved;

    /// <summary>What shows the stick and its reach.</summary>
    public RectTransform? Disc { get; set; }

    /// <summary>What follows the finger.</summary>
    public RectTransform? Thumb { get; set; }

    /// <summary>What points where the stick is pushed.</summary>
    public RectTransform? Arrow { get; set; }

    public StickType Type
    {
        get;
        set
        {
            field = value;
            Place();
        }
    }

    public StickArea Area
    {
        get;
        set
        {
            field = value;
            Place();
        }
    }

    public StickAnchor Anchor
    {
        get;
        set
        {
            field = value;
            Place();
        }
    }

    public Vector2 AnchorOffset
    {
        get;
        set
        {
            field = value;
            Place();
        }
    }

    public bool EnableXAxis { get; set; } = true;

    public bool EnableYAxis { get; set; } = true;

    /// <summary>From -1 to 1 on both axes, 0 in the middle.</summary>
    public Vector2 Axis => axis;

    private RectTransform Rect => SceneObject.Rect!;

    public void OnPress(PointerEvent e)
    {
        if (Disc is null || !Rect.TryScreenToLocal(e.Position, e.PressCamera, out var point))
            return;

        MoveStarted?.Invoke();
        if (Type == StickType.Dynamic)
            Disc.Position = Vector3.Transform(new Vector3(point, 0), Rect.LocalToWorld);
        else
            OnDrag(e);
    }

    public void OnDrag(PointerEvent e)
    {
        if (Disc is null || !Disc.TryScreenToLocal(e.Position, e.PressCamera, out var point))
            return;

        var way = point / (Disc.Size / 2);
        Push(way.Length() > 1 ? Vector2.Normalize(way) : way);
    }

    public void OnRelease(PointerEvent e)
    {
        Push(Vector2.Zero);
        MoveEnded?.Invoke();
    }

    protected override void OnCreate()
    {
        isPlaced = true;
        Place();
    }

    /// <summary>A stick that is hidden under the finger never hears of its release.</summary>
    protected override void OnDisable()
    {
        if (axis == Vector2.Zero)
            return;

        Push(Vector2.Zero);
        MoveEnded?.Invoke();
    }

    protected override void OnUpdate()
    {
        if (axis != Vector2.Zero)
            Moved?.Invoke(axis);
    }

    private void Push(Vector2 way)
    {
        axis = way * new Vector2(EnableXAxis ? 1 : 0, EnableYAxis ? 1 : 0);
        if (Thumb is not null && Disc is not null)
            Thumb.AnchoredPosition = axis * Disc.Size / 2;
        if (Arrow is not null)
            Arrow.LocalRotation = Rotations.FromEuler(0, 0, float.RadiansToDegrees(MathF.Atan2(-axis.X, axis.Y)));
    }

    /// <summary>Lays the rectangle over the part of the screen that calls the stick, or just around a stick that stays.</summary>
    private void Place()
    {
        if (Disc is null || !isPlaced)
            return;

        if (Type == StickType.Static)
        {
            Rect.SizeDelta = Disc.Size;
            Put(Disc, new Vector2(0.5f), Vector2.Zero);
            PutAtAnchor(Rect, Disc.Size);
            return;
        }

        if (Area != StickArea.UserDefined)
            (Rect.AnchorMin, Rect.AnchorMax, Rect.OffsetMin, Rect.OffsetMax) = (areas[(int)Area].Min, areas[(int)Area].Max, Vector2.Zero, Vector2.Zero);

        PutAtAnchor(Disc, Disc.Size);
    }

    private void PutAtAnchor(RectTransform rect, Vector2 size)
    {
        if (Anchor == StickAnchor.UserDefined)
            return;

        var corner = new Vector2(((int)Anchor - 1) % 3, ((int)Anchor - 1) / 3) / 2;
        Put(rect, corner, AnchorOffset + size * (new Vector2(0.5f) - corner));
    }

    private static void Put(RectTransform rect, Vector2 anchor, Vector2 position) =>
        (rect.AnchorMin, rect.AnchorMax, rect.AnchoredPosition) = (anchor, anchor, position);
}
