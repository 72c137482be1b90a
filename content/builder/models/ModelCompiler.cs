using System.Numerics;
using Stage;

namespace Builder.Models;

/// <summary>Turns a model's source text into the compact form that the game reads.</summary>
public static class ModelCompiler
{
    /// <summary>Compiles a source; what is wrong in it is thrown as a <see cref="ContentException"/> with file and line.</summary>
    public static byte[] Compile(string text, string file, ModelShelf? shelf = null) => Build(text, file, shelf).Write();

    internal static Model Build(string text, string file, ModelShelf? shelf = null)
    {
        var source = ModelReader.Read(text, file, shelf);
        var bones = source.Bones.ConvertAll(b => new ModelBone(b.Name, b.Parent is null ? -1 : source.Bones.IndexOf(b.Parent), b.Position * source.Size, b.Euler));
        if (bones.Count > 120)
            throw source.Bones[120].Line.Problem("a model can have 120 bones");
        var mesh = new Skin(source).Build(file);
        return new Model(Path.GetFileNameWithoutExtension(file), mesh, [.. bones], [.. source.Clips.Select(c => MakeClip(source, c))]);
    }

    /// <summary>The clip of a model's source that is named like the file, by itself.</summary>
    internal static AnimationClip BuildClip(string text, string file, ModelShelf? shelf)
    {
        var source = ModelReader.Read(text, file, shelf);
        var name = Path.GetFileNameWithoutExtension(file);
        var clip = source.Clips.Find(c => source.ClipPrefix + c.Name == name) ?? throw new ContentException(file, 1, $"the figure has no clip \"{name}\"");
        return MakeClip(source, clip);
    }

    private static AnimationClip MakeClip(ModelSource source, ClipSource clip)
    {
        // What other clips move goes back to its rest, or one clip would leave its traces in the next.
        var moved = clip.IsPart ? clip.Tracks.Keys.ToHashSet() : source.Clips.Where(c => !c.IsPart || c == clip).SelectMany(c => c.Tracks.Keys).ToHashSet();
        var tracks = new List<BoneTrack>();
        foreach (var bone in source.Bones)
        {
            var track = new BoneTrack(bone.Path)
            {
                Position = Curve(bone, Channel.Move, bone.Position, source.Size),
                Rotation = Curve(bone, Channel.Turn, bone.Euler),
                Scale = Curve(bone, Channel.Scale, Vector3.One),
            };
            if (track.Position is not null || track.Rotation is not null || track.Scale is not null)
                tracks.Add(track);
        }
        return new AnimationClip(source.ClipPrefix + clip.Name, clip.Length, [.. tracks]) { Wrap = clip.Wrap };

        VectorCurve? Curve(BoneSource bone, Channel channel, Vector3 rest, float size = 1)
        {
            var isPutBack = source.IsFullyPosed && !clip.IsPart && channel != Channel.Scale;
            if (!isPutBack && !moved.Contains((bone.Name, channel)))
                return null;
            if (!clip.Tracks.TryGetValue((bone.Name, channel), out var points))
                return VectorCurve.Through([(0, rest * size)]);
            var placed = points.ConvertAll(p => (p.Time * clip.Length, (channel == Channel.Scale ? rest * p.Value : rest + p.Value) * size));
            return VectorCurve.Through([.. placed], clip.Wrap == WrapMode.Loop);
        }
    }
}
