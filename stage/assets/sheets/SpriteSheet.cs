using System.Numerics;

namespace Stage;

/// <summary>Where the sprites of a sheet lie in its picture.</summary>
/// <remarks>
/// A ".sheet" file is a record: the "picture", whether it needs "mipmaps", and for each of the "sprites" its area in pixels from
/// the lower left, pivot, border, and pixels for one world unit.
/// </remarks>
internal sealed class SpriteSheet(string picture, bool hasMipmaps, Dictionary<string, SpriteSheet.Place> sprites)
{
    public const string Extension = ".sheet";

    /// <summary>The file of the picture.</summary>
    public string Picture { get; } = picture;

    public bool HasMipmaps { get; } = hasMipmaps;

    public IReadOnlyDictionary<string, Place> Sprites { get; } = sprites;

    public static SpriteSheet Read(byte[] json, string source)
    {
        var data = DataNode.Parse(json, source);
        var sprites = new Dictionary<string, Place>();
        foreach (var (name, value) in data["sprites"]?.Members ?? [])
        {
            var n = value.Items.ConvertAll(static i => (float)i.Number);
            if (n.Count != 11)
                throw new AssetException(source, $"{name} is no place in a sheet");
            sprites[name] = new Place(new Rect(n[0], n[1], n[2], n[3]), new Vector2(n[4], n[5]), new Vector4(n[6], n[7], n[8], n[9]), n[10]);
        }
        return new SpriteSheet(data["picture"]?.Text ?? throw new AssetException(source, "names no picture"), data["mipmaps"]?.IsTrue ?? false, sprites);
    }

    public readonly record struct Place(Rect Area, Vector2 Pivot, Vector4 Border, float PixelsPerUnit);
}
