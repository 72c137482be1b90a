using System.Numerics;

namespace Stage;

/// <summary>Shows which part of something long is seen, and moves it by dragging the handle.</summary>
public sealed class Scrollbar : Control, IDragHandler
{
    private float value, size = 0.2f;
    private float grip;

    /// <summary>Moves within its parent; its length is the share that is seen.</summary>
    public RectTransform? HandleRect
    {
        get;
        set
        {
            field = value;
            ShowValue();
        }
    }

    public SlideDirection Direction
    {
        get;
        set
        {
            field = value;
            ShowValue();
        }
    }

    /// <summary>From 0 at one end to 1 at the other.</summary>
    public float Value
    {
        get => value;
        set
        {
            if (!Show(value, size))
                return;
            Changed.Invoke(this, this.value);
        }
    }

    /// <summary>The share that is seen.</summary>
    public float Size { get => size; set => Show(this.value, value); }

    [NoTemplate]
    public Listeners<float> Changed { get; } = new();

    private int AlongAxis => Direction.AlongAxis;

    /// <summary>The handle's share of the way: never so short that a finger would miss it.</summary>
    private float HandleSize => HandleRect?.Parent is RectTransform way ? Math.Clamp(3 * way.Size[1 - AlongAxis] / Math.Max(way.Size[AlongAxis], 0.001f), size, 1) : size;

    /// <summary>Shows a place without telling anybody.</summary>
    internal bool Show(float value, float size)
    {
        value = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
        size = float.IsNaN(size) ? 1 : Math.Clamp(size, 0, 1);
        if (this.value == value && this.size == size)
            return false;
        (this.value, this.size) = (value, size);
        ShowValue();
        return true;
    }

    public override void OnPress(PointerEvent e)
    {
        base.OnPress(e);
        if (!CanInteract || !TryShare(e, out var share))
            return;
        var length = HandleSize;
        var start = (Direction.IsReversed ? 1 - value : value) * (1 - length);
        // Next to the handle, the handle comes to the finger.
        grip = share >= start && share <= start + length ? share - start : length / 2;
        Follow(e);
    }

    public void OnDrag(PointerEvent e) => Follow(e);

    protected internal override void OnEnable()
    {
        base.OnEnable();
        ShowValue();
    }

    private void Follow(PointerEvent e)
    {
        if (!CanInteract || HandleSize >= 1 || !TryShare(e, out var share))
            return;
        var place = (share - grip) / (1 - HandleSize);
        Value = Direction.IsReversed ? 1 - place : place;
    }

    private bool TryShare(PointerEvent e, out float share)
    {
        share = 0;
        if (HandleRect?.Parent is not RectTransform way || !way.TryScreenToLocal(e.Position, e.PressCamera, out var point))
            return false;
        share = (point[AlongAxis] - way.Rect.Min[AlongAxis]) / Math.Max(way.Size[AlongAxis], 0.001f);
        return true;
    }

    private void ShowValue()
    {
        if (!IsCreated || HandleRect is not { IsDestroyed: false } handle)
            return;
        var (from, to) = (Vector2.Zero, Vector2.One);
        from[AlongAxis] = (Direction.IsReversed ? 1 - value : value) * (1 - HandleSize);
        to[AlongAxis] = from[AlongAxis] + HandleSize;
        handle.SetAnchors(from, to);
    }
}
