using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Somebody else's message in a chat of many. It may have a button below its text.</summary>
[TemplateRecord]
public sealed class LeagueOtherChat : ForeignBubble
{
    private const float BesideName = 40, ButtonRoom = 41, AboveButton = 70;

    public RectTransform? protectBtn, translateBtn;

    protected override void Fit(Vector2 text, float nameWidth)
    {
        text.X = Math.Min(Math.Max(nameWidth + BesideName, text.X), Widest);
        // A wider line may need fewer rows.
        text.Y = Measure(text.X).Y;
        textGo!.Rect!.SizeDelta = text;
        bg!.SizeDelta = text + new Vector2(Rim, Head);
        if (protectBtn is { SceneObject.ActiveSelf: true })
        {
            bg.SizeDelta += new Vector2(0, ButtonRoom);
            protectBtn.AnchoredPosition = protectBtn.AnchoredPosition with { Y = bg.AnchoredPosition.Y - (text.Y + AboveButton) };
        }

        PlaceBesideBubble(translateBtn);
    }
}
