using Stage;

namespace BrixGame;

/// <summary>Draws the pictures of an <see cref="AdvancedText"/>, which lie on another texture than its letters.</summary>
public sealed class AdvancedTextImage : Graphic
{
    [NoTemplate]
    public Texture? ImageTexture
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            MarkMaterialDirty();
            MarkVerticesDirty();
        }
    }

    public override Texture Texture => ImageTexture ? ImageTexture! : base.Texture;

    protected override void Fill(MeshBuilder mesh)
    {
        if (ImageTexture)
            SceneObject.Parent?.Get<AdvancedText>()?.FillImages(mesh);
    }
}
