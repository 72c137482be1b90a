using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A bubble with somebody else's message, which may be in another language.</summary>
public abstract class ForeignBubble : ChatBubble
{
    private const float WidestText = 470;

    public RectTransform? translateBg;
    public SceneObject? tranlationGo, translateTextGo;

    protected Text? m_translateText;

    protected sealed override void Fit()
    {
        m_translateText ??= translateTextGo?.Get<Text>();
        Fit(Measure(WidestText), m_nameText!.PreferredWidth);
    }

    /// <param name="text">The size that the message asks for.</param>
    protected abstract void Fit(Vector2 text, float nameWidth);

    protected static float WithinWidestText(float width) => Math.Clamp(width, 0, WidestText);

    protected void PlaceBesideBubble(RectTransform? button) => button?.AnchoredPosition = new Vector2(bg!.AnchoredPosition.X + bg.SizeDelta.X, 0);
}
