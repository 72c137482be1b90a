using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Uncovers a UI object from its left edge on, by the width of the mask around it.</summary>
[ForScripts]
public class TweenMask : UITweener
{
    /// <summary>The full width.</summary>
    public float from;

    public float to;

    [NoTemplate]
    public float value { get; set; }

    public static TweenMask Begin(Slider slider, float duration, float delay, float from, float to)
    {
        var tween = Begin<TweenMask>(slider.SceneObject, duration);
        (tween.delay, tween.from, tween.to) = (delay, from, to);
        if (duration <= 0)
            tween.JumpToEnd();
        return tween;
    }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (SceneObject.Rect is not { } rect)
        {
            Log.Error($"{SceneObject.Path}: the rectangle transform is null");
            return;
        }

        // The middle moves by half of what is missing, so that the left edge stays.
        rect.AnchoredPosition3D = isFinished ? Vector3.Zero : new Vector3(-(1 - factor) * (from - to) * 0.5f, 0, 0);
        rect.SizeDelta = rect.SizeDelta with { X = isFinished ? from : from * factor };
    }
}
