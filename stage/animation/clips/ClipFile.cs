/*
 * Turns an AnimationClip into bytes and back. The byte array methods put a mark in front for a
 * clip that stands alone; the writer and reader overloads leave it out, so ModelFile can place
 * clips one after another in its own stream. Nothing in the stream names the fields, so each write
 * method and its read counterpart must keep the same order and number widths.
 */
using System.Text;

namespace Stage;

/// <summary>The compact form of a clip, within a model or in a file of its own.</summary>
internal static class ClipFile
{
    private static ReadOnlySpan<byte> Mark => "clip 1\n"u8;

    public static byte[] Write(AnimationClip clip)
    {
        var stream = new MemoryStream();
        var to = new BinaryWriter(stream, Encoding.UTF8);
        to.Write(Mark);
        Write(to, clip);
        return stream.ToArray();
    }

    /// <summary>
    /// The name given here serves the error messages; the clip gets the one stored in the bytes.
    /// </summary>
    public static AnimationClip Read(byte[] bytes, string name)
    {
        if (!bytes.AsSpan().StartsWith(Mark))
            throw new InvalidDataException($"{name}: not a clip");
        var from = new BinaryReader(new MemoryStream(bytes), Encoding.UTF8);
        from.BaseStream.Position = Mark.Length;
        try
        {
            return Read(from);
        }
        catch (EndOfStreamException e)
        {
            throw new InvalidDataException($"{name}: the clip is damaged", e);
        }
    }

    public static void Write(BinaryWriter to, AnimationClip clip)
    {
        to.Write(clip.Name);
        to.Write(clip.Length);
        to.Write((byte)clip.Wrap);
        to.Write((ushort)clip.Bones.Length);
        foreach (var track in clip.Bones)
        {
            to.Write(track.Path);
            WriteCurve(to, track.Position);
            WriteCurve(to, track.Rotation);
            WriteCurve(to, track.Scale);
        }
        to.Write((ushort)clip.Values.Length);
        foreach (var track in clip.Values)
        {
            to.Write(track.Path);
            to.Write(track.Component);
            to.Write(track.Member);
            WriteCurve(to, track.Curve);
        }
    }

    public static AnimationClip Read(BinaryReader from)
    {
        var (name, length, wrap) = (from.ReadString(), from.ReadSingle(), (WrapMode)from.ReadByte());
        var bones = new BoneTrack[from.ReadUInt16()];
        // C# evaluates the constructor's argument first and then the initializers from left to
        // right, so this takes path, position, rotation and scale in the order they were written.
        for (var i = 0; i < bones.Length; i++)
            bones[i] = new BoneTrack(from.ReadString()) { Position = ReadVectorCurve(from), Rotation = ReadVectorCurve(from), Scale = ReadVectorCurve(from) };
        var values = new ValueTrack[from.ReadUInt16()];
        for (var i = 0; i < values.Length; i++)
            values[i] = new ValueTrack(from.ReadString(), from.ReadString(), from.ReadString(), ReadCurve(from));
        return new AnimationClip(name, length, bones, values) { Wrap = wrap };
    }

    private static void WriteCurve(BinaryWriter to, VectorCurve? curve)
    {
        // A missing curve is stored as zero keys. ReadVectorCurve turns zero back into null,
        // because VectorCurve.Evaluate reads the first key and needs at least one.
        to.Write((ushort)(curve?.Keys.Length ?? 0));
        foreach (var key in curve?.Keys ?? [])
        {
            to.Write(key.Time);
            ModelFile.Write(to, key.Value);
            ModelFile.Write(to, key.InTangent);
            ModelFile.Write(to, key.OutTangent);
        }
    }

    private static VectorCurve? ReadVectorCurve(BinaryReader from)
    {
        var keys = new VectorKey[from.ReadUInt16()];
        for (var i = 0; i < keys.Length; i++)
            keys[i] = new VectorKey(from.ReadSingle(), ModelFile.ReadVector(from), ModelFile.ReadVector(from), ModelFile.ReadVector(from));
        return keys.Length > 0 ? new VectorCurve(keys) : null;
    }

    private static void WriteCurve(BinaryWriter to, Curve curve)
    {
        // Only the keys are stored: Before and After come back as Once, their default.
        to.Write((ushort)curve.Keys.Count);
        foreach (var key in curve.Keys)
        {
            to.Write(key.Time);
            to.Write(key.Value);
            to.Write(key.InTangent);
            to.Write(key.OutTangent);
        }
    }

    private static Curve ReadCurve(BinaryReader from)
    {
        var curve = new Curve();
        // The keys go straight into the list, without the ordering and the check for equal times
        // in Curve.Add, so they keep the stored order.
        for (var left = from.ReadUInt16(); left > 0; left--)
            curve.Keys.Add(new Keyframe(from.ReadSingle(), from.ReadSingle(), from.ReadSingle(), from.ReadSingle()));
        return curve;
    }
}
