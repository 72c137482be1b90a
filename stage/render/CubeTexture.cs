namespace Stage;

/// <summary>What is seen all around a point, for a "samplerCube": six square sides. It does not change.</summary>
public sealed class CubeTexture : Texture
{
    public const int Sides = 6;

    /// <summary>The sides one after the other, each with its rows from the top down, as the graphics card takes them.</summary>
    private CubeTexture(int size, byte[] sides, string name) : base(size, size * Sides, sides, name) { }

    /// <summary>For shaders that were given none.</summary>
    internal static CubeTexture Grey { get; } = new(1, [.. Enumerable.Repeat<byte[]>([128, 128, 128, 255], Sides).SelectMany(static pixel => pixel)], "grey");

    /// <summary>Folds a picture that shows the sides from its top down: right, left, up, down, front, back. None when it has another shape.</summary>
    public static CubeTexture? Fold(Texture? strip)
    {
        if (strip?.Pixels is not { } pixels || strip.Height != strip.Width * Sides)
            return null;

        var sides = new byte[pixels.Length];
        var row = strip.Width * 4;
        for (var y = 0; y < strip.Height; y++)
            pixels.AsSpan(y * row, row).CopyTo(sides.AsSpan((strip.Height - 1 - y) * row));
        return new CubeTexture(strip.Width, sides, strip.Name);
    }
}
