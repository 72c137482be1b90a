namespace BrixGame;

/// <summary>A tween between two numbers.</summary>
[ForScripts]
public abstract class FloatTween : ValueTween<float>
{
    /// <summary>Whether easings that swing beyond the ends are cut off there.</summary>
    protected virtual bool IsClamped => false;

    protected override float Mix(float factor) => float.Lerp(from, to, IsClamped ? Math.Clamp(factor, 0, 1) : factor);
}
