using Stage;

namespace BrixGame;

/// <summary>A member's request for goods: it is as high as its template makes it.</summary>
[TemplateRecord]
public sealed class Donation : ChatObj
{
    private RectTransform? rt;

    public override int GetHeight() => HeightOf(rt ??= Go?.Rect);
}
