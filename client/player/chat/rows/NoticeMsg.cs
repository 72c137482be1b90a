using Stage;

namespace BrixGame;

/// <summary>A line that nobody has written: it is as high as its template makes it.</summary>
[TemplateRecord]
public sealed class NoticeMsg : ChatObj
{
    private RectTransform? rt;

    public override int GetHeight() => HeightOf(rt ??= Go?.Rect);
}
