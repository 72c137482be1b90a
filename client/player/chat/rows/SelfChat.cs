/*
 * Widens the text box so that name and flag fit above it, then sizes bubble and row from it.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A message of the player.</summary>
[TemplateRecord]
public sealed class SelfChat : ChatBubble
{
    public RectTransform? flag;

    protected override void Fit()
    {
        var nameWidth = m_nameText!.PreferredWidth;
        nameGo!.Rect!.SizeDelta = new Vector2(nameWidth + 4, m_nameText.PreferredHeight + 1);

        var text = Measure(Widest);
        // Text 100, name 150 and flag 30 wide give 200, the name's line being longer.
        text.X = Math.Min(Math.Max(text.X, nameWidth + flag!.Size.X + Rim), Widest);
        textGo!.Rect!.SizeDelta = text;
        bg!.SizeDelta = text + new Vector2(Rim, Head);
        FitRowToBubble();
    }
}
