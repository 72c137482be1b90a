/*
 * Drives the fill of the object's Image; without one, reads give 0 and writes do nothing.
 */
using Stage;

namespace BrixGame;

/// <summary>Fills an image.</summary>
[ForScripts]
public class TweenFillAmount : FloatTween
{
    private Image? image;

    public TweenFillAmount() => to = 1;

    public override float value { get => Image?.FillAmount ?? 0; set => Image?.FillAmount = value; }

    private Image? Image => image ??= Get<Image>();
}
