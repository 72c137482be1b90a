using System.Numerics;

namespace Stage;

/// <summary>Shows a texture, such as the picture of another camera.</summary>
public sealed class RawImage : Graphic
{
    /// <summary>The texture to show; white without one.</summary>
    [TemplateMain]
    public Texture? Source
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            MarkMaterialDirty();
        }
    }

    public override Texture Texture => Source ?? Texture.White;

    public override void SetNativeSize()
    {
        if (!Source)
            return;
        Rect.SetSize(Axis.Horizontal, Source!.Width);
        Rect.SetSize(Axis.Vertical, Source.Height);
    }

    protected internal override void Fill(MeshBuilder mesh)
    {
        var rect = Rect.Rect;
        mesh.AddQuad(new Vector4(rect.Min, rect.MaxX, rect.MaxY), new Vector4(0, 0, 1, 1), (Color32)Color);
    }
}
