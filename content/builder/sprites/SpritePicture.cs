using System.Numerics;

namespace Builder.Sprites;

/// <summary>A rasterised sprite: rows from the top down, colours multiplied by their alpha.</summary>
public sealed record SpritePicture(string Name, int Width, int Height, byte[] Pixels)
{
    /// <summary>The point that stands at the object's position, as a share of the size from the lower left.</summary>
    public Vector2 Pivot { get; init; } = new(0.5f);

    /// <summary>What stays unstretched at the left, bottom, right and top in pixels.</summary>
    public Vector4 Border { get; init; }

    public float PixelsPerUnit { get; init; } = 100;

    /// <summary>Whether it is drawn with twice the pixels and shown at half its size; its sheet needs smaller copies to stay calm.</summary>
    public bool IsDouble { get; init; }
}
