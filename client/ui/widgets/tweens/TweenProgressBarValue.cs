/*
 * Drives a Slider found by GetInChildren and kept from then on; without one, reads give 0 and
 * writes do nothing.
 */
using Stage;

namespace BrixGame;

/// <summary>Moves a progress bar.</summary>
[ForScripts]
public class TweenProgressBarValue : FloatTween
{
    private Slider? slider;

    public TweenProgressBarValue() => from = to = 1;

    [NoTemplate]
    public float Value { get => Slider?.Value ?? 0; set => Slider?.Value = value; }

    public override float value { get => Value; set => Value = value; }

    protected override bool IsClamped => true;

    private Slider? Slider => slider ??= GetInChildren<Slider>(includeInactive: true);

    public static TweenProgressBarValue Begin(SceneObject sceneObject, float duration, float from, float to, float startDelay)
    {
        var tween = Begin<TweenProgressBarValue>(sceneObject, duration);
        // The shared Begin leaves delay alone, so a tween used again would otherwise wait for its
        // old one.
        tween.delay = startDelay;
        return Run(tween, from, to);
    }
}
