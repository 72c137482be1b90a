/*
 * Keeps the eased number in mValue and shows it, rounded, in the object's Text.
 */
using System.Globalization;
using Stage;

namespace BrixGame;

/// <summary>Counts a number in a text up or down.</summary>
[ForScripts]
public class TweenText : FloatTween
{
    /// <summary>How many decimals are shown.</summary>
    public int digits;

    private float mValue;

    public override float value { get => mValue; set => mValue = value; }

    public static TweenText Begin(Text text, float duration, float delay, float from, float to)
    {
        var tween = Begin<TweenText>(text.SceneObject, duration);
        tween.delay = delay;
        return Run(tween, from, to);
    }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        // Has to come first: it sets the mValue that is shown below.
        base.OnUpdate(factor, isFinished);
        // Math.Round throws unless digits is from 0 to 15. The format drops trailing zeros, so
        // 2.50 is shown as 2.5.
        if (Get<Text>() is { } text)
            text.Content = Math.Round((double)mValue, digits).ToString("0.##########", CultureInfo.InvariantCulture);
        else
            Log.Error("Text null");
    }
}
