using System.Numerics;

namespace Stage;

/// <summary>Shows a text.</summary>
public class Text : Graphic, ILayoutElement
{
    private string content = "";
    private Font? font;
    private float fontSize = 24, lineSpacing = 1;
    private bool isBold, wraps = true, truncates, isRich = true;
    private Alignment alignment;

    [TemplateMain]
    public virtual string Content { get => content; set => Set(ref content, value ?? ""); }

    /// <summary>Null for the font that all share.</summary>
    public Font? Font { get => font; set => Set(ref font, value); }

    /// <summary>In canvas units.</summary>
    public float FontSize { get => fontSize; set => Set(ref fontSize, Math.Clamp(value, 1, 500)); }

    public bool IsBold { get => isBold; set => Set(ref isBold, value); }

    public Alignment Alignment { get => alignment; set => Set(ref alignment, value); }

    /// <summary>Whether long lines go on in the next one instead of leaving the rectangle.</summary>
    public bool Wraps { get => wraps; set => Set(ref wraps, value); }

    /// <summary>Whether a text that does not fit its rectangle ends early, with an ellipsis.</summary>
    public bool Truncates { get => truncates; set => Set(ref truncates, value); }

    /// <summary>Distance of the lines as a share of their height.</summary>
    public float LineSpacing { get => lineSpacing; set => Set(ref lineSpacing, value); }

    /// <summary>Whether tags such as <c>&lt;color=#ff8800&gt;</c> count; switch it off for what players write.</summary>
    public bool IsRich { get => isRich; set => Set(ref isRich, value); }

    public override Texture Texture => GlyphAtlas.Texture;

    /// <summary>The lines and corners as of the last filling.</summary>
    public TextLayout Layout { get; } = new();

    public TextSettings Settings => new()
    {
        Font = Font is { IsDestroyed: false } own ? own : Font.Default,
        Size = FontSize,
        IsBold = IsBold,
        Color = (Color32)Color,
        Alignment = Alignment,
        Wraps = Wraps,
        Truncates = Truncates,
        LineSpacing = LineSpacing,
        IsRich = IsRich,
        Area = Rect.Rect,
        Scale = Canvas?.GlyphScale ?? 1,
    };

    /// <summary>The width of the text in one line.</summary>
    public float PreferredWidth => Measure.PreferredWidth(Shown, Settings);

    /// <summary>The height of the text at the rectangle's present width.</summary>
    public float PreferredHeight => Measure.PreferredHeight(Shown, Settings);

    /// <summary>What is laid out; a kind of text may make it from its content.</summary>
    protected internal virtual string Shown => Content;

    internal override bool SnapsToPixels => true;

    // Apart from what is shown, so that asking for a size does not disturb it.
    private TextLayout Measure => field ??= new TextLayout();

    public float MinSize(int axis) => 0;

    public float PreferredSize(int axis) => axis == Axis.Horizontal ? PreferredWidth : PreferredHeight;

    public float FlexibleSize(int axis) => -1;

    public override void SetNativeSize()
    {
        Rect.SetSize(Axis.Horizontal, PreferredWidth);
        Rect.SetSize(Axis.Vertical, PreferredHeight);
    }

    protected internal override void Fill(MeshBuilder mesh)
    {
        Layout.Generate(Shown, Settings);
        var corners = Layout.Vertices;
        for (var i = 0; i + 3 < corners.Length; i += 4)
            // Blanks and markup have no picture in the atlas.
            if (corners[i].Uv.X != corners[i + 1].Uv.X)
                mesh.AddQuads(corners.Slice(i, 4));
    }

    private protected override float GuessOverhang() => Wraps ? FontSize : FontSize * Content.Length;

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkVerticesDirty();
        MarkLayoutDirty();
    }
}
