using System.Numerics;
using Stage;

namespace Builder.Models;

/// <summary>Turns the source of a clip that belongs to no model into its compact form: for screens, sprites, and figures that get more to do.</summary>
/// <remarks>
/// The first line says how long it is and what comes then: "clip 0.4 once" (or loop, back, hold). Each other line moves one thing:
/// <code>
/// window scale 0 0.8 0.8 1, 0.6 1.06 1.06 1, 1 1 1 1
/// window/title CanvasGroup.Alpha 0 0, 1 1
/// . Image.FillAmount 0 0, 0.5 1 steps
/// </code>
/// First comes the path of the object, "." being the animated one; then move, turn, scale or a component's number; then shares of the clip with the values that they are to have.
/// A source that begins with "use" is written like a model instead, and becomes that figure's clip of the file's name.
/// </remarks>
public static class ClipCompiler
{
    public static byte[] Compile(string text, string file, ModelShelf? shelf = null) => Build(text, file, shelf).Write();

    internal static AnimationClip Build(string text, string file, ModelShelf? shelf = null)
    {
        var lines = SourceLine.ReadAll(text, file);
        if (lines.Count > 0 && lines[0].Take("use"))
            return ModelCompiler.BuildClip(text, file, shelf);
        if (lines.Count == 0 || !lines[0].Take("clip"))
            throw new ContentException(file, lines.Count == 0 ? 1 : lines[0].Number, "a clip begins with \"clip\" and its length");
        var length = lines[0].Value("the length");
        if (length <= 0)
            throw lines[0].Problem("a clip needs a length above 0");
        var wrap = ModelReader.ReadWrap(lines[0]);
        lines[0].End();

        var bones = new List<BoneTrack>();
        var values = new List<ValueTrack>();
        foreach (var line in lines.Skip(1))
        {
            var path = line.Word("the object");
            path = path == "." ? "" : path;
            var what = line.Word("what to change");
            if (what is "move" or "turn" or "scale")
            {
                var curve = VectorCurve.Through([.. ReadPoints(line, length, static l => l.Vector("the value"))], wrap == WrapMode.Loop);
                bones.Add(new BoneTrack(path) { Position = what == "move" ? curve : null, Rotation = what == "turn" ? curve : null, Scale = what == "scale" ? curve : null });
            }
            else
            {
                var dot = what.IndexOf('.');
                if (dot < 0)
                    throw line.Problem($"an object can move, turn and scale, and its components have numbers (\"CanvasGroup.Alpha\"), but no \"{what}\"");
                values.Add(new ValueTrack(path, what[..dot], what[(dot + 1)..], ReadCurve(line, length, wrap == WrapMode.Loop)));
            }
            line.End();
        }
        return new AnimationClip(Path.GetFileNameWithoutExtension(file), length, [.. bones], [.. values]) { Wrap = wrap };
    }

    private static Curve ReadCurve(SourceLine line, float length, bool isLoop)
    {
        var points = ReadPoints(line, length, static l => new Vector3(l.Value("the value"), 0, 0));
        if (line.Take("steps"))
            return new Curve(points.Select(static p => new Keyframe(p.Time, p.Value.X, float.PositiveInfinity, float.PositiveInfinity)));
        return new Curve(VectorCurve.Through([.. points], isLoop).Keys.Select(static k => new Keyframe(k.Time, k.Value.X, k.InTangent.X, k.OutTangent.X)));
    }

    private static List<(float Time, Vector3 Value)> ReadPoints(SourceLine line, float length, Func<SourceLine, Vector3> read)
    {
        var points = new List<(float Time, Vector3 Value)>();
        do
        {
            var time = line.Value("the time");
            if (time < 0 || time > 1 || (points.Count > 0 && time * length <= points[^1].Time))
                throw line.Problem("times are shares of the clip: from 0 to 1, each above the one before");
            points.Add((time * length, read(line)));
        }
        while (line.NextGroup());
        return points;
    }
}
