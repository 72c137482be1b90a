using System.Globalization;
using Stage;

namespace BrixGame;

/// <summary>Moves nothing: it writes its own curve as source text, the form in which <see cref="AnimationCurveUtil"/> keeps curves.</summary>
[ForScripts]
public class TweenCurveExport : UITweener
{
    /// <summary>Puts the text on the clipboard.</summary>
    public void ExportCurve()
    {
        var keys = (animationCurve?.Keys ?? []).Select(static key => string.Create(CultureInfo.InvariantCulture, $"{key.Time}f, {key.Value}f, {key.InTangent}f, {key.OutTangent}f"));
        var text = $"float[] dataArray = new float[] {{ {string.Join(", ", keys)}}};";
        Screen.Clipboard = text;
        Log.Info(text);
    }

    protected override void OnUpdate(float factor, bool isFinished)
    {
    }
}
