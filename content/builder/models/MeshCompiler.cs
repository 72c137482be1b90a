using System.Numerics;
using System.Text;
using Builder.Figures;
using Stage;

namespace Builder.Models;

/// <summary>Turns ".mesh" files into things that stand still: solids as in models, with "put" and "grow" as in figures, or a "primitive".</summary>
internal sealed class MeshCompiler(IReadOnlyList<SourceFile> files, ModelShelf models)
{
    private const float Gamma = 2.2f;

    private readonly FigureReader figures = new(files.Where(static f => f.Extension == ".figure").DistinctBy(NameOf).ToDictionary(NameOf));
    private readonly Dictionary<string, SourceFile> sources = files.Where(static f => f.Extension == ".mesh").DistinctBy(NameOf).ToDictionary(NameOf);
    private readonly Dictionary<SourceFile, Lazy<Mesh>> built = [];

    /// <summary>The source of the mesh of that name, without extension.</summary>
    public SourceFile? Find(string name) => sources.GetValueOrDefault(name);

    /// <summary>Changes with all that the mesh is made of.</summary>
    public string KeyOf(SourceFile file) => Hashing.Of([file.Hash, models.KeyOf(file), .. ReadFigures(file).Sources]);

    /// <summary>The mesh of a source; it is made once.</summary>
    public Mesh Build(SourceFile file)
    {
        Lazy<Mesh>? mesh;
        lock (built)
        {
            if (!built.TryGetValue(file, out mesh))
                built[file] = mesh = new Lazy<Mesh>(() => Make(file));
        }
        return mesh.Value;
    }

    private Mesh Make(SourceFile file)
    {
        var own = Lines(file, static line => !IsFigureLine(line));
        if (SourceLine.ReadAll(own, file.Place) is [var only] && only.Take("primitive"))
            return only.Take("cube") ? Primitives.Cube
                : only.Take("sphere") ? Primitives.Sphere
                : only.Take("quad") ? Primitives.Quad
                : throw only.Problem("a primitive is a cube, a sphere or a quad");

        var source = ModelReader.Read(own, file.Place, models, needsSolids: false);
        var skin = new Skin(source) { IsRigid = true };
        foreach (var t in ReadFigures(file).Triangles)
        {
            skin.AddLoose(t.A, t.NormalA, Shown(t.ColorA));
            skin.AddLoose(t.A + t.AB, t.NormalB, Shown(t.ColorB));
            skin.AddLoose(t.A + t.AC, t.NormalC, Shown(t.ColorC));
        }
        return skin.Build(file.Place);
    }

    private Figure ReadFigures(SourceFile file) => figures.Read(Lines(file, IsFigureLine), file);

    /// <summary>The source with all other lines left empty, so that messages count right.</summary>
    private static string Lines(SourceFile file, Func<string, bool> isWanted) =>
        string.Join('\n', Encoding.UTF8.GetString(file.Bytes).Split('\n').Select(line => isWanted(line) ? line : ""));

    private static bool IsFigureLine(string line) => line.StartsWith("put ", StringComparison.Ordinal) || line.StartsWith("grow ", StringComparison.Ordinal);

    private static Color Shown(Vector3 linear) => new(MathF.Pow(linear.X, 1 / Gamma), MathF.Pow(linear.Y, 1 / Gamma), MathF.Pow(linear.Z, 1 / Gamma));

    private static string NameOf(SourceFile file) => Path.GetFileNameWithoutExtension(file.Name);
}
