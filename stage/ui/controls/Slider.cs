/*
 * Turns a finger's place along a bar into a number between two ends, and shows that number through
 * anchors or a fill amount. Press and drag both run Follow, which writes NormalizedValue and so
 * reaches Set, where the number is limited, stored, drawn and told to Changed. ShowValue does
 * nothing before the control is created, so OnEnable draws again what was set until then.
 */
using System.Numerics;

namespace Stage;

/// <summary>A value between two ends, set by dragging a handle along a bar; without a handle, a progress bar.</summary>
public sealed class Slider : Control, IDragHandler
{
    private float value, min, max = 1;

    /// <summary>Grows with the value; a filled image by its share, others by their anchors.</summary>
    public RectTransform? FillRect { get; set => SetPart(ref field, value); }

    public RectTransform? HandleRect { get; set => SetPart(ref field, value); }

    public SlideDirection Direction
    {
        get;
        set
        {
            field = value;
            ShowValue();
        }
    }

    public float Min { get => min; set => SetEnd(ref min, value); }

    public float Max { get => max; set => SetEnd(ref max, value); }

    public bool IsWhole
    {
        get;
        set
        {
            field = value;
            // Runs the present value through Set again: between 0 and 10, switching this on turns
            // 2.6 into 3 and tells the listeners.
            Value = this.value;
        }
    }

    public float Value { get => value; set => Set(value, tell: true); }

    /// <summary>The value as a share of the way from one end to the other.</summary>
    [NoTemplate]
    public float NormalizedValue
    {
        // Equal ends would divide by zero. Min may lie above Max: from 10 to 0, a value of 8 is a
        // share of 0.2.
        get => max == min ? 0 : (value - min) / (max - min);
        set => Value = min + (max - min) * value;
    }

    [NoTemplate]
    public Listeners<float> Changed { get; } = new();

    private int AlongAxis => Direction.AlongAxis;

    public override void OnPress(PointerEvent e)
    {
        base.OnPress(e);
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
        var way = HandleRect?.Parent as RectTransform ?? FillRect?.Parent as RectTransform;
        if (!CanInteract || way is null || !way.TryScreenToLocal(e.Position, e.PressCamera, out var point))
            return;
        // With the bar's lower edge at -100 and a size of 200, a finger at 50 gives 0.75, or 0.25
        // once reversed. Places beyond the bar count as its ends, and the lower bound on the size
        // prevents a division by zero.
        var share = Math.Clamp((point[AlongAxis] - way.Rect.Min[AlongAxis]) / Math.Max(way.Size[AlongAxis], 0.001f), 0, 1);
        NormalizedValue = Direction.IsReversed ? 1 - share : share;
    }

    private void Set(float next, bool tell)
    {
        // Math.Clamp throws when its lower bound is above the upper one, so the ends are sorted
        // first.
        next = float.IsNaN(next) ? min : Math.Clamp(next, Math.Min(min, max), Math.Max(min, max));
        if (IsWhole)
            next = MathF.Round(next);
        if (value == next)
            return;
        value = next;
        ShowValue();
        if (tell)
            Changed.Invoke(this, value);
    }

    private void SetEnd(ref float end, float next)
    {
        end = next;
        Set(value, tell: IsCreated);
        // Set returns early when the value stays, yet its share may have moved: 5 is halfway to 10
        // but a quarter of the way to 20.
        ShowValue();
    }

    private void SetPart(ref RectTransform? part, RectTransform? next)
    {
        part = next;
        ShowValue();
    }

    private void ShowValue()
    {
        if (!IsCreated)
            return;
        var share = Direction.IsReversed ? 1 - NormalizedValue : NormalizedValue;
        if (FillRect is { IsDestroyed: false } fill)
        {
            if (fill.SceneObject.Get<Image>() is { Type: ImageType.Filled } image)
                image.FillAmount = NormalizedValue;
            else
            {
                // A share of 0.3 spans 0 to 0.3, or 0.7 to 1 when reversed.
                var (from, to) = (Vector2.Zero, Vector2.One);
                if (Direction.IsReversed)
                    from[AlongAxis] = share;
                else
                    to[AlongAxis] = share;
                fill.SetAnchors(from, to);
            }
        }
        if (HandleRect is { IsDestroyed: false } handle)
        {
            var (from, to) = (Vector2.Zero, Vector2.One);
            // Equal anchors pin the handle to one place along the bar, while across it the anchors
            // span the whole parent.
            from[AlongAxis] = to[AlongAxis] = share;
            handle.SetAnchors(from, to);
        }
    }
}
