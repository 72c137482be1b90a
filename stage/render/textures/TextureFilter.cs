/*
 * Names the ways a texture is read.
 */
namespace Stage;

public enum TextureFilter
{
    /// <summary>
    /// The zero value, though Texture starts with Bilinear.
    /// </summary>
    Point,
    Bilinear,
    Trilinear,
}
