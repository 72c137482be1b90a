namespace Stage;

/// <summary>A texture with many sprites. It goes when the last of them is unloaded.</summary>
internal sealed class SheetTexture(Texture picture) : Texture(picture.Width, picture.Height, picture.Pixels, picture.Name)
{
    public int SpriteCount { get; set; }
}
