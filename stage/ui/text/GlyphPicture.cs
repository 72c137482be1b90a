using System.Numerics;

namespace Stage;

/// <summary>Where a glyph's pixels lie in the atlas, and where they go: distances in pixels from pen and baseline, y up.</summary>
internal readonly record struct GlyphPicture(int X, int Y, int Width, int Height, int Left, int Bottom)
{
    public Vector4 Uv(float atlasWidth, float atlasHeight) =>
        new(X / atlasWidth, Y / atlasHeight, (X + Width) / atlasWidth, (Y + Height) / atlasHeight);
}
