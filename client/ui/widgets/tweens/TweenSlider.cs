using Stage;

namespace BrixGame;

/// <summary>Moves a slider, which may go round several times, as for a player who gains some levels at once.</summary>
[ForScripts]
public class TweenSlider : FloatTween
{
    /// <summary>Whether a full bar starts again from empty.</summary>
    public bool NeedCarry;

    private float mValue;

    /// <summary>The way gone, in full bars.</summary>
    public override float value { get => mValue; set => mValue = value; }

    public static TweenSlider Begin(Slider slider, float duration, float delay, float from, float to)
    {
        var tween = Begin<TweenSlider>(slider.SceneObject, duration);
        tween.delay = delay;
        return Run(tween, from, to);
    }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        base.OnUpdate(factor, isFinished);
        if (Get<Slider>() is { } slider)
            slider.Value = mValue > 1 || (NeedCarry && mValue == 1) ? mValue - MathF.Floor(mValue) : mValue;
        else
            Log.Error("Slider null");
    }
}
