using Stage;

namespace BrixGame;

/// <summary>A tween between two values of one kind.</summary>
[ForScripts]
public abstract class ValueTween<T> : UITweener
{
    public T from = default!, to = default!;

    /// <summary>The value that the tween moves, as it is now.</summary>
    [NoTemplate]
    public abstract T value { get; set; }

    public override void SetStartToCurrentValue() => from = value;

    public override void SetEndToCurrentValue() => to = value;

    public void SetCurrentValueToStart() => value = from;

    public void SetCurrentValueToEnd() => value = to;

    /// <summary>Starts a tween from the present value.</summary>
    protected static TTween BeginTo<TTween>(SceneObject sceneObject, float duration, T to, TTween? reused = null)
        where TTween : ValueTween<T>, new()
    {
        var tween = Begin(sceneObject, duration, reused ? reused : sceneObject.Get<TTween>());
        return Run(tween, tween.value, to);
    }

    protected static TTween Run<TTween>(TTween tween, T from, T to) where TTween : ValueTween<T>
    {
        (tween.from, tween.to) = (from, to);
        if (tween.duration <= 0)
            tween.JumpToEnd();
        return tween;
    }

    /// <summary>The value at a share of the way, which may lie beyond the ends.</summary>
    protected abstract T Mix(float factor);

    protected override void OnUpdate(float factor, bool isFinished) => value = Mix(factor);
}
