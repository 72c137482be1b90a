using System.Collections.Concurrent;
using Builder.Figures;

namespace Builder.Sprites;

/// <summary>Draws sprites from their sources, whatever these are: SVG, figures, or finished pictures.</summary>
public sealed class Artist
{
    private readonly VectorArt vectors;
    private readonly FigureReader figures;
    private readonly ConcurrentDictionary<string, Lazy<SpritePicture>> drawn = new();
    private readonly PixelCache? cache;

    /// <param name="files">All files of the content: what is in "shared" can be used everywhere.</param>
    /// <param name="cacheFolder">Where drawn figures are kept; null keeps none.</param>
    public Artist(IEnumerable<SourceFile> files, string? cacheFolder = null)
    {
        cache = cacheFolder is null ? null : new PixelCache(cacheFolder);
        var all = files.ToList();
        vectors = new VectorArt(all.Where(static f => f is { Bundle: "shared", Extension: ".svg" }));
        figures = new FigureReader(all.Where(static f => f.Extension is ".figure" or ".model").DistinctBy(NameOf).ToDictionary(NameOf));
        SharedKey = Hashing.Of(all.Where(static f => f.Bundle == "shared").Select(static f => f.Hash));
    }

    /// <summary>Changes with everything that sprites may use beside their own sources.</summary>
    public string SharedKey { get; }

    public static bool CanDraw(string extension) => extension is ".svg" or ".figure" or ".png" or ".jpg" or ".jpeg" or ".webp";

    public SpritePicture Draw(SourceFile file) => file.Extension switch
    {
        ".svg" => vectors.Draw(file),
        ".figure" => DrawFigure(file) with { Name = Path.ChangeExtension(file.Name, ".png") },
        _ => PictureFile.Read(file),
    };

    /// <summary>Forgets drawn figures that no build has asked for in a long time.</summary>
    public void Tidy() => cache?.Tidy();

    private static string NameOf(SourceFile file) => Path.GetFileNameWithoutExtension(file.Name);

    /// <summary>Many crops begin alike: what has the same source is drawn once.</summary>
    private SpritePicture DrawFigure(SourceFile file) =>
        drawn.GetOrAdd(file.Hash, _ => new Lazy<SpritePicture>(() => FigurePainter.Draw(figures.Read(file), cache))).Value;
}
