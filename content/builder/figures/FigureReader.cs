using System.Globalization;
using System.Numerics;
using System.Text;
using Builder.Models;
using Stage;

namespace Builder.Figures;

/// <summary>Reads ".figure" files: solids as in models, which become a sprite.</summary>
/// <remarks>
/// Beside what a model can have, a figure has these statements, each on a line without indent:
/// <code>
/// farm 384 322 tiles 3        a picture of so many pixels for the farm; it stands on 3 x 3 tiles, a tile being one unit wide
///                             "scale 1.5" behind it shows all of it larger
/// double 256 220 tiles 1      the same, drawn with twice the pixels (which the size counts)
/// icon 96 96                  a picture that the figure fills
/// tilt 24   turn 30           how an icon is looked at; farm figures can turn too
/// shadow 0.5                  how dark its shadow is
/// mirrored                    x points to the right of the picture, as on flags; things that look at us have it on their left
/// put jar at 0 0 0 turn 0 20 0 scale 1.2 with fruit #e05030
///                             another figure from this folder or from "shared", with some of its colours changed
/// grow wheat 4 4 over 0.8 0.8 loose 0.2 tilt 8
///                             the same figure many times, in rows, each a little different
/// </code>
/// </remarks>
internal sealed class FigureReader(IReadOnlyDictionary<string, SourceFile> others)
{
    private static readonly HashSet<string> statements = ["farm", "double", "icon", "tilt", "turn", "shadow", "mirrored", "put", "grow"];

    /// <summary>Reads a figure that is a picture by itself.</summary>
    public Figure Read(SourceFile file)
    {
        var figure = Read(Encoding.UTF8.GetString(file.Bytes), file);
        return figure is { Width: > 0, Height: > 0 } ? figure : throw new ContentException(file.Place, 1, "the picture needs a size, as in \"icon 96 96\"");
    }

    /// <summary>Reads some lines of a file.</summary>
    public Figure Read(string text, SourceFile file) => Read(text, file, []);

    private Figure Read(string text, SourceFile file, string[] within)
    {
        if (within.Length > 8)
            throw new ContentException(file.Place, 1, "figures are put into each other without end");
        var figure = new Figure { Sources = { text } };
        var model = new StringBuilder();
        var hasSolids = false;
        var number = 0;
        foreach (var line in text.Split('\n'))
        {
            number++;
            var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
            if (words.Length > 0 && line[0] != ' ' && statements.Contains(words[0]))
            {
                var at = Array.IndexOf(words, "#");
                Apply(figure, new Words(at < 0 ? words : words[..at], file, number), within);
                model.Append('\n');
                continue;
            }
            hasSolids |= words.Length > 0 && words[0][0] != '#';
            model.Append(line).Append('\n');
        }
        if (hasSolids)
            figure.Triangles.AddRange(ReadSolids(model.ToString(), file.Place));
        if (figure.IsMirrored)
            figure.Mirror();
        return figure;
    }

    private void Apply(Figure figure, Words line, string[] within)
    {
        switch (line.Next())
        {
            case "farm":
                (figure.Width, figure.Height) = ((int)line.Number(), (int)line.Number());
                figure.Tiles = line.Take("tiles") ? line.Number() : 1;
                figure.Scale = line.Take("scale") ? line.Number() : 1;
                break;
            case "double":
                (figure.Width, figure.Height, figure.Scale, figure.IsDouble) = ((int)line.Number(), (int)line.Number(), 2, true);
                figure.Tiles = line.Take("tiles") ? line.Number() : 1;
                break;
            case "icon":
                (figure.Width, figure.Height, figure.Shadow) = ((int)line.Number(), (int)line.Number(), 0);
                break;
            case "tilt":
                figure.Tilt = line.Number();
                break;
            case "turn":
                figure.Turn = line.Number();
                break;
            case "shadow":
                figure.Shadow = line.Number();
                break;
            case "mirrored":
                figure.IsMirrored = true;
                break;
            case "put":
                Put(figure, line, within);
                break;
            case "grow":
                Grow(figure, line, within);
                break;
        }
        if (line.Next() is { Length: > 0 } more)
            throw line.Problem($"\"{more}\" is too much");
    }

    private void Put(Figure figure, Words line, string[] within)
    {
        var name = line.Next();
        var (at, turn, scale) = (Vector3.Zero, Vector3.Zero, Vector3.One);
        var colors = new List<(string, string)>();
        while (true)
        {
            if (line.Take("at"))
                at = line.Vector();
            else if (line.Take("turn"))
                turn = line.Vector();
            else if (line.Take("scale"))
                scale = new Vector3(line.Number()) is var all && line.HasNumber ? new Vector3(all.X, line.Number(), line.Number()) : all;
            else if (line.Take("with"))
                colors.Add((line.Next(), line.Next()));
            else
                break;
        }
        var place = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(Rotations.FromEuler(turn)) * Matrix4x4.CreateTranslation(at);
        figure.Add(Other(figure, name, colors, line, within).Triangles, place);
    }

    private void Grow(Figure figure, Words line, string[] within)
    {
        var name = line.Next();
        var (columns, rows) = ((int)line.Number(), (int)line.Number());
        var (width, depth, loose, tilt, scale) = (0.8f, 0.8f, 0.15f, 6f, 1f);
        var colors = new List<(string, string)>();
        while (true)
        {
            if (line.Take("over"))
                (width, depth) = (line.Number(), line.Number());
            else if (line.Take("loose"))
                loose = line.Number();
            else if (line.Take("tilt"))
                tilt = line.Number();
            else if (line.Take("scale"))
                scale = line.Number();
            else if (line.Take("with"))
                colors.Add((line.Next(), line.Next()));
            else
                break;
        }
        var other = Other(figure, name, colors, line, within);
        // Always the same chance, so that the same source gives the same picture.
        var chance = new Random(columns * 31 + rows);
        for (var row = 0; row < rows; row++)
            for (var column = 0; column < columns; column++)
            {
                var x = ((column + 0.5f + loose * Around()) / columns - 0.5f) * width;
                var z = ((row + 0.5f + loose * Around()) / rows - 0.5f) * depth;
                var turn = Rotations.FromEuler(tilt * Around(), 360 * chance.NextSingle(), tilt * Around());
                var size = scale * (1 + 0.12f * Around());
                figure.Add(other.Triangles, Matrix4x4.CreateScale(size) * Matrix4x4.CreateFromQuaternion(turn) * Matrix4x4.CreateTranslation(x, 0, z));
            }

        float Around() => chance.NextSingle() * 2 - 1;
    }

    private Figure Other(Figure figure, string name, List<(string Name, string Color)> colors, Words line, string[] within)
    {
        if (!others.TryGetValue(name, out var file))
            throw line.Problem($"there is no figure \"{name}\"");
        var text = Encoding.UTF8.GetString(file.Bytes);
        foreach (var (color, value) in colors)
        {
            var start = text.IndexOf($"color {color} ", StringComparison.Ordinal);
            if (start < 0)
                throw line.Problem($"\"{name}\" has no colour \"{color}\"");
            text = text[..start] + $"color {color} {value}" + text[text.IndexOf('\n', start)..];
        }
        var other = Read(text, file, [.. within, name]);
        figure.Sources.AddRange(other.Sources);
        return other;
    }

    private static IEnumerable<Triangle> ReadSolids(string text, string place)
    {
        var (points, normals, colors) = new Skin(ModelReader.Read(text, place)).Solids();
        for (var i = 0; i < points.Count; i += 3)
        {
            if (Vector3.Cross(points[i + 1] - points[i], points[i + 2] - points[i]).LengthSquared() > 0)
                yield return new Triangle(points[i], points[i + 1] - points[i], points[i + 2] - points[i],
                    normals[i], normals[i + 1], normals[i + 2], Linear(colors[i]), Linear(colors[i + 1]), Linear(colors[i + 2]));
        }
    }

    private static Vector3 Linear(Color color) => new(MathF.Pow(color.R, 2.2f), MathF.Pow(color.G, 2.2f), MathF.Pow(color.B, 2.2f));

    /// <summary>The words of a statement.</summary>
    private sealed class Words(string[] words, SourceFile file, int line)
    {
        private int at;

        public bool HasNumber => at < words.Length && float.TryParse(words[at], NumberStyles.Float, CultureInfo.InvariantCulture, out _);

        public string Next() => at < words.Length ? words[at++] : "";

        public bool Take(string word)
        {
            if (at >= words.Length || words[at] != word)
                return false;
            at++;
            return true;
        }

        public float Number() =>
            HasNumber
                ? float.Parse(words[at++], CultureInfo.InvariantCulture)
                : throw Problem($"a number is missing before \"{(at < words.Length ? words[at] : "")}\"");

        public Vector3 Vector() => new(Number(), Number(), Number());

        public ContentException Problem(string problem) => new(file.Place, line, problem);
    }
}
