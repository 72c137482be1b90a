/*
 * Sizes the bubble from the measured text and the name, then the row, and last the button, whose
 * place depends on the bubble's width.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>The other player's message in a private chat.</summary>
[TemplateRecord]
public sealed class OtherChat : ForeignBubble
{
    private const float BesideName = 80, BesideText = 50;

    public RectTransform? btn;

    protected override void Fit(Vector2 text, float nameWidth)
    {
        textGo!.Rect!.SizeDelta = text with { X = WithinWidestText(text.X) };
        // Text of 300 by 40 under a name 100 wide gives 350 by 100.
        bg!.SizeDelta = new Vector2(Math.Min(Math.Max(nameWidth + BesideName, text.X + BesideText), Widest), text.Y + Head);
        FitRowToBubble();
        PlaceBesideBubble(btn);
    }
}
