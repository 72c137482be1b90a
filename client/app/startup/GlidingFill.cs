using Stage;

namespace BrixGame;

/// <summary>Lets the filled part of a bar follow its value softly, from left to right.</summary>
public sealed class GlidingFill : Behaviour
{
    /// <summary>How much of the way that is left is made in a second, as an exponent.</summary>
    private const float Haste = 7;

    public Slider? Bar;

    private float shown;

    protected override void OnUpdate()
    {
        var value = Bar?.NormalizedValue ?? 0;
        // A bar that was emptied is empty at once.
        shown = value < shown ? value : shown + (value - shown) * (1 - MathF.Exp(-Haste * Time.UnscaledDelta));
        var fill = SceneObject.Rect!;
        fill.AnchorMax = fill.AnchorMax with { X = shown };
    }
}
