using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>What all messages in a bubble have: a text, and the name of who wrote it.</summary>
public abstract class ChatBubble : ChatObj
{
    protected const float Widest = 500;

    /// <summary>What a bubble is wider than its text, and higher: the name stands above the text.</summary>
    protected const float Rim = 20, Head = 60;

    /// <summary>The portrait beside the bubble needs so much.</summary>
    private const int LowestRow = 100;

    private const float OneLine = 40;

    public SceneObject? textGo, nameGo;
    public RectTransform? bg;

    protected Text? m_myTextBox, m_nameText;

    public override int GetHeight() => Math.Max(LowestRow, HeightOf(bg));

    public sealed override void Update()
    {
        if (!IsVisible)
            return;

        m_myTextBox ??= textGo!.Get<Text>();
        m_nameText ??= nameGo!.Get<Text>();
        Fit();
    }

    protected abstract void Fit();

    /// <summary>The size that the message asks for when it may be so wide.</summary>
    protected Vector2 Measure(float width)
    {
        textGo!.Rect!.SizeDelta = new Vector2(width, OneLine);
        return new Vector2(m_myTextBox!.PreferredWidth, m_myTextBox.PreferredHeight);
    }

    protected void FitRowToBubble() => Go!.Rect!.SizeDelta = Go.Rect.SizeDelta with { Y = bg!.SizeDelta.Y };
}
