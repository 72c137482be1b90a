using Stage;

namespace BrixGame;

/// <summary>Shows a text. Its colour may change while it is seen; hidden, it takes the one back that it was authored with.</summary>
[Wraps(typeof(Stage.Text))]
[ForScripts]
public class GameTextComponent : GameUIComponent
{
    private static readonly Color grey = new(129 / 255f, 129 / 255f, 129 / 255f);
    private static readonly Authored<Stage.Text, Color> colors = new(static text => text.Color);

    protected Stage.Text? label;

    private LayoutElement? layout;

    public virtual string? Text
    {
        get => Label?.Content;
        set
        {
            if (Label is not { } element || element.Content == value)
                return;
            element.Content = value ?? "";
            // What is around the text makes room for it.
            if (layout)
                (layout!.Enabled, layout.Enabled) = (false, true);
        }
    }

    public virtual Color color
    {
        get => Label?.Color ?? Color.White;
        set => Label?.Color = value;
    }

    public int FontSize
    {
        get => (int)(Label?.FontSize ?? 0);
        set => Label?.FontSize = value;
    }

    /// <summary>Whether masks cut the text off.</summary>
    public bool Maskable
    {
        get => label?.IsMaskable ?? false;
        set => label?.IsMaskable = value;
    }

    private Stage.Text? Label => label ??= GetComponent<Stage.Text>();

    private Color initColor => Label is { } text ? colors.Of(text) : Color.White;

    public override void SetGray(bool gray) => color = gray ? grey : initColor;

    public override void OnHide()
    {
        base.OnHide();
        color = initColor;
    }

    protected override void OnInit()
    {
        layout ??= GetComponent<LayoutElement>();
        // Before anybody changes it.
        _ = initColor;
    }

    private protected override void RestoreObject()
    {
        base.RestoreObject();
        color = initColor;
    }
}
