using System.Numerics;

namespace Stage;

/// <summary>Cuts everything below its object to the shape of the object's image, with soft edges.</summary>
/// <remarks>Inside another mask the inner shape counts, and of the outer one its rectangle.</remarks>
public sealed class Mask : RectClip
{
    private static readonly int maskTexture = ShaderProperty.Number("_MaskTex");
    private static readonly int maskUv = ShaderProperty.Number("_MaskUv");
    private static readonly int maskEdges = ShaderProperty.Number("_MaskEdges");
    private static readonly int maskUvEdges = ShaderProperty.Number("_MaskUvEdges");
    private static readonly int fromWorld = ShaderProperty.Number("_MaskFromWorld");

    private readonly ShaderValues values = new();

    /// <summary>Whether the image that gives the shape is drawn itself.</summary>
    public bool ShowsGraphic
    {
        get;
        set
        {
            field = value;
            Get<Image>()?.MarkVerticesDirty();
        }
    } = true;

    /// <summary>What the shader needs to know about the shape at its present place.</summary>
    internal ShaderValues? Values
    {
        get
        {
            if (Get<Image>() is not { Sprite: { } sprite } image || !sprite)
                return null;
            var rect = Rect.Rect;
            // From the world to shares of the rectangle.
            var toShares = Rect.WorldToLocal * Matrix4x4.CreateTranslation(-rect.MinX, -rect.MinY, 0)
                * Matrix4x4.CreateScale(1 / Math.Max(rect.Width, 0.001f), 1 / Math.Max(rect.Height, 0.001f), 0);
            values.Set(fromWorld, toShares);
            values.Set(maskTexture, sprite.Texture);
            values.Set(maskUv, sprite.Uv);
            var border = image.DrawnBorder;
            values.Set(maskEdges, border / new Vector4(rect.Width, rect.Height, rect.Width, rect.Height));
            values.Set(maskUvEdges, border == default ? default : sprite.Border / new Vector4(sprite.Area.Size, sprite.Area.Width, sprite.Area.Height));
            return values;
        }
    }
}
