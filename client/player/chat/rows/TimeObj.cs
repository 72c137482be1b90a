using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>The line that tells when something was written.</summary>
[TemplateRecord]
public sealed class TimeObj : ChatObj
{
    public RectTransform? Obj;

    public override int GetHeight() => HeightOf(Obj);

    /// <summary>Fits a row's part, takes its place below it, and answers how high both are.</summary>
    internal int Follow(ChatObj part)
    {
        part.Update();
        var height = part.GetHeight();
        if (!IsVisible)
            return height;

        Obj!.AnchoredPosition = new Vector2(0, -height);
        return height + GetHeight();
    }
}
