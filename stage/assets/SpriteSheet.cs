using System.Numerics;

namespace Stage;

/// <summary>Where the sprites of a sheet lie in its picture.</summary>
/// <remarks>A sheet is a picture "NAME.png" with a record "NAME.sheet" of its sprites: area in pixels from the lower left, pivot, border, and pixels for one world unit.</remarks>
internal sealed class SpriteSheet(string page, Dictionary<string, SpriteSheet.Place> sprites)
{
    public const string Extension = ".sheet";

    /// <summary>The file of the picture.</summary>
    public string Page { get; } = page;

    public IReadOnlyDictionary<string, Place> Sprites { get; } = sprites;

    public static SpriteSheet Read(byte[] json, string file, string source)
    {
        var sprites = new Dictionary<string, Place>();
        foreach (var (name, value) in DataNode.Parse(json, source).Members)
        {
            var n = value.Items.ConvertAll(static i => (float)i.Number);
            if (n.Count != 11)
                throw new AssetException(source, $"{name} is no place in a sheet");
            sprites[name] = new Place(new Rect(n[0], n[1], n[2], n[3]), new Vector2(n[4], n[5]), new Vector4(n[6], n[7], n[8], n[9]), n[10]);
        }
        return new SpriteSheet(Path.ChangeExtension(file, ".png"), sprites);
    }

    public readonly record struct Place(Rect Area, Vector2 Pivot, Vector4 Border, float PixelsPerUnit);
}
