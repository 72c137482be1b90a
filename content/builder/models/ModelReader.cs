/*
 * Turns the indented text of a figure into one ModelSource of bones, solids and clips, line by
 * line in a single pass. Read makes a reader for one model, ReadText feeds it the lines, and
 * ReadLine picks the method by a line's indent and first word. The fields carry what earlier lines
 * have said, so a bone or a colour has to stand above the lines that name it. Use runs ReadText
 * again for another source on the same fields, and depth then tells the methods that the lines are
 * borrowed.
 */
using System.Numerics;
using System.Text;
using Stage;

namespace Builder.Models;

/// <summary>Reads a model's source text.</summary>
internal sealed class ModelReader
{
    private readonly ModelSource model = new();
    /// <summary>
    /// Filled as the lines are read; a solid takes its colour at once, so a later change of the
    /// name does not reach it.
    /// </summary>
    private readonly Dictionary<string, Color> colors = [];
    /// <summary>
    /// The bones that the current line may hang on, the nearest on top. Indents rise towards the
    /// top, because ReadLine removes equal and deeper ones before anything is pushed.
    /// </summary>
    private readonly Stack<(int Indent, BoneSource Bone)> open = new();
    private readonly ModelShelf? shelf;
    /// <summary>
    /// The first scales the sides of round solids from here on; the second is the share that the
    /// using source imposes on every "detail" line of a used one.
    /// </summary>
    private float detail = 1, usersDetail = 1;
    /// <summary>
    /// How many "use" lines lead to the current line; 0 is the source that Read was called with,
    /// whose own words take precedence.
    /// </summary>
    private int depth;
    /// <summary>
    /// The root for bones that have no other parent; null unless a "stand" line came first.
    /// </summary>
    private BoneSource? stand;
    /// <summary>
    /// The clip that takes the indented lines now. It need not be in the model: see ReadClip.
    /// </summary>
    private ClipSource? clip;

    private ModelReader(ModelShelf? shelf) => this.shelf = shelf;

    /// <param name="shelf">Where "use" finds other sources; without it those lines count for nothing.</param>
    public static ModelSource Read(string text, string file, ModelShelf? shelf = null, bool needsSolids = true)
    {
        var reader = new ModelReader(shelf);
        reader.ReadText(text, file);
        // MeshCompiler turns this check off, since a mesh may get its triangles from "put" and
        // "grow" lines alone.
        if (needsSolids && reader.model.Solids.Count == 0)
            throw new ContentException(file, 1, "the model has no solids");
        return reader.model;
    }

    private void ReadText(string text, string file)
    {
        foreach (var line in SourceLine.ReadAll(text, file))
            ReadLine(line);
    }

    private void ReadLine(SourceLine line)
    {
        // A line at the margin ends the bone or clip above it. Inside a clip every indented line
        // is a track, so the words below are not looked at there.
        if (line.Indent == 0)
        {
            open.Clear();
            clip = null;
        }
        else if (clip is not null)
        {
            ReadTrack(line, clip);
            return;
        }
        // Bones as deep as this line or deeper are done. With bones at indents 0 and 2, a line at
        // 2 closes the second and hangs on the first, while a line at 4 hangs on the second.
        while (open.Count > 0 && open.Peek().Indent >= line.Indent)
            open.Pop();

        var word = line.Word("a statement");
        switch (word)
        {
            case "color":
                ReadNamedColor(line);
                break;
            case "detail":
                // Multiplied and not just set, so that a used source keeps its proportions: under
                // a user's detail of 0.5, its own "detail 2" gives 1.
                detail = line.Value("the detail") * usersDetail;
                break;
            case "size":
                model.Size = line.Value("the size");
                break;
            case "clips":
                var prefix = line.Word("what the clips' names begin with");
                // A prefix that is set already survives a used source, but the figure's own line
                // replaces whatever was there.
                model.ClipPrefix = depth > 0 && model.ClipPrefix.Length > 0 ? model.ClipPrefix : prefix;
                break;
            case "coarse":
                // Holds only for lines read after it: both the fine solids and the steps of curves
                // are decided when their line is read.
                model.IsCoarse = true;
                break;
            case "posed":
                model.IsFullyPosed = true;
                break;
            case "stand":
                ReadStand(line);
                break;
            case "use":
                Use(line);
                break;
            case "bone":
                ReadBone(line);
                break;
            case "on":
                // More for a bone that stands above, or in a source that is used.
                open.Push((line.Indent, FindBone(line, line.Word("the bone"))));
                break;
            case "clip":
                ReadClip(line);
                break;
            default:
                ReadSolid(line, word);
                break;
        }
        line.End();
    }

    private void ReadNamedColor(SourceLine line)
    {
        var (name, color) = (line.Word("the colour's name"), ReadColor(line));
        // A used source only adds colours that are missing. A figure thus recolours what it uses
        // by naming its colours above the "use" line.
        if (depth == 0 || !colors.ContainsKey(name))
            colors[name] = color;
    }

    /// <summary>Reads another source as if it stood here. What this one has already, stays.</summary>
    private void Use(SourceLine line)
    {
        var name = line.Word("the model or the movements");
        // The name has been read by now, so the line still ends properly for ReadLine.
        if (shelf is null)
            return;
        if (shelf.Find(name) is not { } source)
            throw line.Problem($"there is no model \"{name}\" and there are no such movements");
        // Sources that use each other in a circle would never stop; eight levels are allowed, and
        // the ninth is an error.
        if (++depth > 8)
            throw line.Problem("the sources use each other without end");
        // A figure that is always small can do with less detail than the one that it is a copy of.
        var ownDetail = usersDetail;
        // The detail that holds at this line becomes the factor for the used source, and sources
        // used in turn multiply theirs on top.
        usersDetail = detail;
        ReadText(Encoding.UTF8.GetString(source.Bytes), source.Place);
        usersDetail = ownDetail;
        depth--;
        // The bones and the clip that the used source left open must not catch indented lines that
        // follow here.
        open.Clear();
        clip = null;
    }

    /// <summary>Turns the whole figure for a camera that looks at it from the side: first about itself, then with its top towards the camera.</summary>
    private void ReadStand(SourceLine line)
    {
        // Bones take their parent when they are read, so a later stand would not carry those that
        // are there already.
        if (model.Bones.Count > 0)
            throw line.Problem("how the figure stands is said before its bones");
        var (tilt, turn) = (line.Value("the tilt"), line.Value("the turn"));
        stand = AddBone(new BoneSource("stand", null, line) { Euler = Rotations.ToEuler(Rotations.FromEuler(-tilt, 0, 0) * Rotations.FromEuler(0, turn, 0)) });
    }

    private void ReadBone(SourceLine line)
    {
        var name = line.Word("the bone's name");
        // Only a bone without another above it goes to the stand; the rest are turned with it
        // through their parents.
        var parent = open.Count > 0 ? open.Peek().Bone : stand;
        var place = line.Vector("the bone's place");
        var euler = line.Take("turn") ? line.Vector("the turn") : Vector3.Zero;
        var isMirrored = line.Take("like");
        if (isMirrored || line.Take("same"))
        {
            // The copy is not pushed to the open bones; an "on" line opens it if it is to get
            // more.
            CopyBone(line, name, parent, place, euler, isMirrored);
            return;
        }
        open.Push((line.Indent, AddBone(new BoneSource(name, parent, line) { Position = place, Euler = euler })));
    }

    private BoneSource AddBone(BoneSource bone)
    {
        // Tracks, joints and copies find bones by name, so a name may occur once in the whole
        // model, used sources included.
        if (model.Bone(bone.Name) is { } other)
            throw bone.Line.Problem($"the bone \"{bone.Name}\" stands in line {other.Line.Number} already");
        model.Bones.Add(bone);
        return bone;
    }

    /// <summary>Copies a bone with all that hangs on it, as it is or for the other side: "left" in its names becomes "right", and the other way round.</summary>
    private void CopyBone(SourceLine line, string name, BoneSource? parent, Vector3 place, Vector3 euler, bool isMirrored)
    {
        var original = FindBone(line, line.Word("the bone to copy"));
        // Leads from each original to its copy. The first copy takes its name, place and turn from
        // the line; a mirror image of a mirror image counts as unmirrored again.
        var copies = new Dictionary<BoneSource, BoneSource>
        {
            [original] = AddBone(new BoneSource(name, parent, line) { Position = place, Euler = euler, IsMirrored = original.IsMirrored != isMirrored }),
        };
        // One pass is enough, because a parent always stands before its children in the list. The
        // loop runs over a snapshot, as AddBone lengthens the list meanwhile.
        foreach (var bone in model.Bones.ToList())
        {
            if (bone.Parent is null || !copies.TryGetValue(bone.Parent, out var above) || copies.ContainsKey(bone))
                continue;
            // Mirroring at the plane x = 0 turns a place (0.2, 1, 0) into (-0.2, 1, 0) and angles
            // (10, 20, 30) into (10, -20, -30). A child without a side in its name would keep that
            // name, and AddBone refuses it.
            copies[bone] = AddBone(new BoneSource(BoneSource.OtherSide(bone.Name), above, line)
            {
                Position = isMirrored ? bone.Position with { X = -bone.Position.X } : bone.Position,
                Euler = isMirrored ? bone.Euler * new Vector3(1, -1, -1) : bone.Euler,
                IsMirrored = bone.IsMirrored != isMirrored,
            });
        }
        // Only solids read so far are copied; what the original gets further down stays its own.
        // Their shape is left alone here, as IsMirrored on the bone tells how to build it.
        foreach (var solid in model.Solids.ToList())
        {
            if (!copies.TryGetValue(solid.Bone, out var bone))
                continue;
            // Joints to bones within the copied branch move to the other side, while those to
            // bones outside it, such as a shared trunk, keep their name.
            model.Solids.Add(solid with
            {
                Bone = bone,
                Joints = [.. solid.Joints.Select(j => (copies.Keys.Any(b => b.Name == j.Bone) ? BoneSource.OtherSide(j.Bone) : j.Bone, j.Width))],
            });
        }
    }

    private void ReadSolid(SourceLine line, string kind)
    {
        if (open.Count == 0)
            throw line.Problem(kind is "box" or "ball" or "cylinder" or "cone" or "lathe" or "plate" or "slab" or "tube" or "sheet" ? $"the {kind} belongs below a bone" : $"\"{kind}\" is no statement");
        // Sizes come first, but how round or smooth they are is said behind them.
        var numbers = new List<Vector4>();
        // Runs parallel to the sizes: how many numbers each group really had, because a missing
        // one is stored as 0 and looks like a given 0.
        var counts = new List<int>();
        do
        {
            var values = Vector4.Zero;
            var count = 0;
            while (line.HasNumber && count < 4)
                values[count++] = line.Value("a size");
            numbers.Add(values);
            counts.Add(count);
        }
        while (line.NextGroup());

        var options = new SolidOptions();
        var solid = new SolidSource { Bone = open.Peek().Bone, Line = line };
        while (!line.IsAtEnd)
            ReadOption(line, solid, options);
        // The surface has to wait for the options, since roundness, top and smoothness shape it.
        // It is made even for a fine solid that a coarse model leaves out, so mistakes in that
        // line are still reported.
        solid.Surface = MakeSurface(line, kind, numbers, counts, options);
        if (!options.IsFine || !model.IsCoarse)
            model.Solids.Add(solid);
    }

    private void ReadOption(SourceLine line, SolidSource solid, SolidOptions options)
    {
        var word = line.Word("an option");
        switch (word)
        {
            case "at":
                solid.Position = line.Vector("the place");
                break;
            case "turn":
                solid.Euler = line.Vector("the turn");
                break;
            case "taper":
                solid.Taper = line.Value("the taper");
                break;
            case "round":
                options.Round = line.Value("the radius");
                break;
            case "top":
                options.Top = line.Value("the width at the top");
                break;
            case "shade":
                solid.Shade = line.Value("the share of the shadows");
                break;
            case "fine":
                options.IsFine = true;
                break;
            case "sharp":
                options.IsSharp = true;
                break;
            case "smooth":
                options.IsSmooth = true;
                break;
            case "double":
                solid.IsDouble = true;
                break;
            case "mapped":
                solid.IsMapped = true;
                break;
            case "joint":
                solid.Joints.Add((line.Word("the bone"), line.HasNumber ? line.Value("the width") : 0.1f));
                break;
            case "to":
                solid.Top = ReadColor(line);
                break;
            default:
                // Any other word is a colour for both ends, and "to" then replaces the upper one:
                // "red to blue" runs from red to blue. The order matters, as a plain colour behind
                // "to" would overwrite it.
                solid.Bottom = solid.Top = FindColor(line, word);
                break;
        }
    }

    private Surface MakeSurface(SourceLine line, string kind, List<Vector4> numbers, List<int> counts, SolidOptions options)
    {
        var first = numbers[0];
        // Checks the first group only; shapes made of points check the others with NeedPoints.
        Need(kind switch { "box" => 3, "cylinder" or "cone" => 2, _ => 1 }, counts[0]);
        switch (kind)
        {
            case "box":
                return Shapes.Box(first.AsVector3(), options.Round);
            case "ball":
                // A single number serves all three axes. The widest axis decides the number of
                // sides.
                return Shapes.Ball(counts[0] == 1 ? new Vector3(first.X) : first.AsVector3(), Segments(MathF.Max(first.X, MathF.Max(first.Y, first.Z))));
            case "cylinder":
                // Without "top" a cylinder is as wide above as below, whereas a cone ends in a
                // point.
                return Shapes.Cylinder(first.X, first.Y, options.Top ?? first.X, options.Round, Segments(MathF.Max(first.X, options.Top ?? 0)));
            case "cone":
                return Shapes.Cylinder(first.X, first.Y, options.Top ?? 0, options.Round, Segments(first.X));
            case "lathe":
                NeedPoints(0, 2, 2);
                // The radius is given as a width, like all sizes.
                var profile = numbers.ConvertAll(p => new Vector4(p.X / 2, p.Y, 0, 0));
                var turned = options.IsSharp ? Outline.Rounded(Flat(profile), options.Round, isClosed: false) : Flat(Outline.Smooth(profile, isClosed: false, CurveSteps));
                // The profile holds radii by now, so the largest is doubled to get the width that
                // Segments expects: a width of 0.4 gives 18 sides at detail 1.
                return Shapes.Lathe(turned, Segments(2 * profile.Max(p => p.X)));
            case "plate":
                NeedPoints(1, 3, 2);
                // The first group holds the shape's single size, and the outline starts with the
                // second. Its corners are rounded with twice the given radius, while the shape
                // gets the radius itself.
                var outline = numbers.GetRange(1, numbers.Count - 1);
                return Shapes.Plate(
                    options.IsSmooth
                        ? Flat(Outline.Smooth(outline, isClosed: true, 4))
                        : Outline.Rounded(Flat(outline), options.Round * 2, isClosed: true),
                    first.X,
                    options.Round);
            case "slab":
                NeedPoints(1, 3, 2);
                var ground = numbers.GetRange(1, numbers.Count - 1);
                return Shapes.Slab(
                    options.IsSmooth
                        ? Flat(Outline.Smooth(ground, isClosed: true, 3))
                        : Outline.Rounded(Flat(ground), options.Round * 2, isClosed: true),
                    first.X,
                    options.Round);
            case "tube":
                NeedPoints(1, 2, 3);
                var path = new List<Vector4>();
                // A point with a fourth number brings its own width, and others take the first
                // group's. In "tube 0.1, 0 0 0, 0 1 0 0.05" the tube narrows from 0.1 to 0.05.
                for (var i = 1; i < numbers.Count; i++)
                    path.Add(counts[i] == 4 ? numbers[i] : numbers[i] with { W = first.X });
                return Shapes.Tube(Outline.Smooth(path, isClosed: false, CurveSteps), Segments(path.Max(p => p.W)));
            case "sheet":
                NeedPoints(0, 3, 3);
                return Shapes.Sheet(numbers.Select(static p => p.AsVector3()));
            default:
                throw line.Problem($"\"{kind}\" is no solid");
        }

        void Need(int wanted, int count)
        {
            if (count < wanted)
                throw line.Problem($"a {kind} needs {wanted} numbers");
        }

        void NeedPoints(int from, int atLeast, int values)
        {
            // The count of points is checked first, so the search never starts beyond the end of
            // the list.
            if (numbers.Count - from < atLeast || counts.FindIndex(from, c => c < values) >= 0)
                throw line.Problem($"a {kind} needs {atLeast} points or more, of {values} numbers each");
        }

        static List<Vector2> Flat(List<Vector4> points) => points.ConvertAll(p => new Vector2(p.X, p.Y));
    }

    /// <summary>
    /// Into how many steps the curves of lathes and tubes are divided; smooth plates and slabs have
    /// fixed numbers of their own.
    /// </summary>
    private int CurveSteps => model.IsCoarse ? 1 : 3;

    /// <summary>Small things need fewer sides to look round.</summary>
    private int Segments(float width) => Math.Max(5, (int)((width < 0.06f ? 6 : width < 0.12f ? 8 : width < 0.3f ? 12 : width < 0.6f ? 18 : 24) * detail));

    private void ReadClip(SourceLine line)
    {
        var name = line.Word("the clip's name");
        var isKnown = model.Clips.Exists(c => c.Name == name);
        // A clip that is to replace one of a used source has to stand above the "use" line; below
        // it, the same name is an error.
        if (isKnown && depth == 0)
            throw line.Problem($"there is a clip \"{name}\" already");
        var length = line.Value("the length");
        if (length <= 0)
            throw line.Problem("a clip needs a length above 0");
        // The wrap word is read before "part", so they must come in that order. A used clip whose
        // name is taken is still opened here but not added, so that its tracks are read and then
        // dropped.
        clip = new ClipSource(name, length, ReadWrap(line), line.Take("part"));
        if (!isKnown)
            model.Clips.Add(clip);
    }

    /// <summary>What comes after the end of a clip; it stops unless the line says otherwise.</summary>
    internal static WrapMode ReadWrap(SourceLine line)
    {
        foreach (var (word, wrap) in (ReadOnlySpan<(string, WrapMode)>)[("once", WrapMode.Once), ("loop", WrapMode.Loop), ("back", WrapMode.PingPong), ("hold", WrapMode.ClampForever)])
            if (line.Take(word))
                return wrap;
        return WrapMode.Once;
    }

    private void ReadTrack(SourceLine line, ClipSource into)
    {
        var name = line.Word("the bone");
        // Movements are made for many figures: not every one has a tail.
        if (model.Bone(name) is null && depth > 0)
            return;
        var bone = FindBone(line, name);
        var channel = ReadChannel(line);
        var points = new List<(float Time, Vector3 Value)>();
        if (line.Take("like"))
        {
            var other = FindBone(line, line.Word("the other bone"));
            // The other bone's track has to stand above in the same clip, because it is copied now
            // and not looked up later.
            if (!into.Tracks.TryGetValue((other.Name, channel), out var original))
                throw line.Problem($"\"{other.Name}\" does not {channel.ToString().ToLowerInvariant()} in this clip");
            var after = line.Take("after") ? line.Value("the share of the clip") : 0;
            var isMirrored = line.Take("mirrored");
            points = Shifted(original, after);
            // The same signs as for mirrored bones: a move changes sides along x, and a turn keeps
            // its angle about x and reverses the other two.
            if (isMirrored)
                points = points.ConvertAll(p => (p.Time, p.Value * (channel == Channel.Move ? new Vector3(-1, 1, 1) : new Vector3(1, -1, -1))));
        }
        else
        {
            do
            {
                var time = line.Value("the time");
                if (time < 0 || time > 1 || (points.Count > 0 && time <= points[^1].Time))
                    throw line.Problem("times are shares of the clip: from 0 to 1, each above the one before");
                points.Add((time, line.Vector("the value")));
            }
            while (line.NextGroup());
            // A loop ends where it began.
            if (into.Wrap == WrapMode.Loop && points.Count > 1 && points[^1].Time < 1)
                points.Add((1, points[0].Value));
        }
        // ReadLine returns right after a track, so the end of the line is checked here.
        line.End();
        if (!into.Tracks.TryAdd((bone.Name, channel), points))
            throw line.Problem($"\"{bone.Name}\" has that in this clip already");
    }

    /// <summary>The same movement, begun later; what hangs over the end comes at the start.</summary>
    private static List<(float Time, Vector3 Value)> Shifted(List<(float Time, Vector3 Value)> points, float after)
    {
        // Even without a shift the list is copied, so that two tracks do not share one.
        if (after == 0 || points.Count < 2)
            return [.. points];
        // The value that falls on both ends after the shift. With points at 0, 0.5 and 1 and a
        // shift of 0.25 it is taken at 0.75, and the result has points at 0, 0.25, 0.75 and 1.
        var seam = VectorCurve.Through([.. points], isLoop: true).Evaluate(1 - after);
        // The last point is left out as it repeats the first. Points that land within a hundredth
        // of either end give way to the seam, which keeps the times rising: shifted by 0.5, the
        // point at 0.5 lands on 0 and is dropped.
        var moved = points.Take(points.Count - 1).Select(p => (Time: (p.Time + after) % 1, p.Value)).Where(p => p.Time is > 0.01f and < 0.99f).OrderBy(p => p.Time);
        return [(0, seam), .. moved, (1, seam)];
    }

    private static Channel ReadChannel(SourceLine line)
    {
        var word = line.Word("what to change");
        return word switch
        {
            "move" => Channel.Move,
            "turn" => Channel.Turn,
            "scale" => Channel.Scale,
            _ => throw line.Problem($"a bone can move, turn and scale, not \"{word}\""),
        };
    }

    private BoneSource FindBone(SourceLine line, string name) => model.Bone(name) ?? throw line.Problem($"there is no bone \"{name}\" above");

    private Color ReadColor(SourceLine line) => FindColor(line, line.Word("a colour"));

    private Color FindColor(SourceLine line, string word)
    {
        // A word with "#" is read as a colour value, and any other has to be named above.
        // ReadOption sends all words it does not know here, hence the wording of the message.
        if (word.StartsWith('#') ? Color.TryParse(word, out var color) : colors.TryGetValue(word, out color))
            return color;
        throw line.Problem($"\"{word}\" is neither an option nor a colour");
    }

    /// <summary>
    /// Options that MakeSurface needs or that decide whether the solid is kept; the others go
    /// straight into the SolidSource.
    /// </summary>
    private sealed class SolidOptions
    {
        public float Round;
        /// <summary>
        /// Null when not given, since the default differs between cylinder and cone.
        /// </summary>
        public float? Top;
        public bool IsFine, IsSharp, IsSmooth;
    }
}
