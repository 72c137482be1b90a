/*
 * Turns a Model into bytes and back: a mark, the bones, the mesh with two bones a vertex, then the
 * clips through ClipFile. Bind poses are not stored; reading works them out from the bones' places
 * at rest, so the bones have to come before the mesh. ClipFile uses the vector helpers here too,
 * so a change to them alters both formats.
 */
using System.Numerics;
using System.Text;

namespace Stage;

/// <summary>The compact form of a model: what the builder writes and the game reads.</summary>
internal static class ModelFile
{
    private static ReadOnlySpan<byte> Mark => "model 2\n"u8;

    public static byte[] Write(Model model)
    {
        var stream = new MemoryStream();
        var to = new BinaryWriter(stream, Encoding.UTF8);
        to.Write(Mark);
        to.Write((byte)model.Bones.Length);
        foreach (var bone in model.Bones)
        {
            to.Write(bone.Name);
            // Signed, so that -1, a bone without a parent, survives the byte.
            to.Write((sbyte)bone.Parent);
            Write(to, bone.Position);
            Write(to, bone.Euler);
        }
        WriteMesh(to, model.Mesh);
        to.Write((byte)model.Clips.Length);
        foreach (var clip in model.Clips)
            ClipFile.Write(to, clip);
        return stream.ToArray();
    }

    public static Model Read(byte[] bytes, string name)
    {
        if (!bytes.AsSpan().StartsWith(Mark))
            throw new InvalidDataException($"{name}: not a model");
        try
        {
            var from = new BinaryReader(new MemoryStream(bytes), Encoding.UTF8);
            from.BaseStream.Position = Mark.Length;
            var bones = new ModelBone[from.ReadByte()];
            for (var i = 0; i < bones.Length; i++)
            {
                bones[i] = new ModelBone(from.ReadString(), from.ReadSByte(), ReadVector(from), ReadVector(from));
                // BindPoses and Model.AddTo go through the bones once and look up the parent's
                // finished entry, so the parent must come earlier.
                if (bones[i].Parent >= i)
                    throw new InvalidDataException("a bone stands before its parent");
            }
            var mesh = ReadMesh(from, name, bones);
            var clips = new AnimationClip[from.ReadByte()];
            for (var i = 0; i < clips.Length; i++)
                clips[i] = ClipFile.Read(from);
            return new Model(name, mesh, bones, clips);
        }
        catch (Exception e) when (e is EndOfStreamException or InvalidDataException or ArgumentException or OverflowException)
        {
            // The messages thrown while reading do not all say which model it was; the name is
            // added here.
            throw new InvalidDataException($"{name}: the model is damaged ({e.Message})", e);
        }
    }

    private static void WriteMesh(BinaryWriter to, Mesh mesh)
    {
        MeshFile.Write(to, mesh);
        // No count is written: ReadMesh expects one entry for each vertex of the mesh.
        foreach (var bones in mesh.Weights)
        {
            to.Write(bones.Bone0);
            to.Write(bones.Bone1);
            // Only the first weight is stored, in steps of 1/255; reading gives the second bone
            // the rest. 0.25 makes 63.75, is rounded to 64 and comes back as about 0.251, with
            // 0.749 for the other.
            to.Write((byte)MathF.Round(bones.Weight0 * 255));
        }
    }

    private static Mesh ReadMesh(BinaryReader from, string name, ModelBone[] bones)
    {
        var mesh = MeshFile.Read(from, name);
        mesh.BindPoses = BindPoses(bones);
        mesh.Weights = new BoneWeights[mesh.Vertices.Length];
        for (var i = 0; i < mesh.Weights.Length; i++)
        {
            var (first, second, weight) = (from.ReadByte(), from.ReadByte(), from.ReadByte() / 255f);
            if (first >= bones.Length || second >= bones.Length)
                throw new InvalidDataException("a vertex hangs on a bone that is not there");
            mesh.Weights[i] = new BoneWeights(first, second, 0, 0, weight, 1 - weight);
        }
        return mesh;
    }

    private static Matrix4x4[] BindPoses(ModelBone[] bones)
    {
        var places = new Matrix4x4[bones.Length];
        for (var i = 0; i < bones.Length; i++)
        {
            var place = Matrix4x4.CreateFromQuaternion(Rotations.FromEuler(bones[i].Euler));
            place.Translation = bones[i].Position;
            // The bone's own place comes first and its parent's after it: without rotations, a
            // bone 1 up on a parent 2 up stands 3 up in the model, and its inverse leads 3 down.
            places[i] = bones[i].Parent < 0 ? place : place * places[bones[i].Parent];
        }
        return Array.ConvertAll(places, static place => Matrix4x4.Invert(place, out var inverse) ? inverse : Matrix4x4.Identity);
    }

    internal static void Write(BinaryWriter to, Vector3 value)
    {
        to.Write(value.X);
        to.Write(value.Y);
        to.Write(value.Z);
    }

    internal static Vector3 ReadVector(BinaryReader from) => new(from.ReadSingle(), from.ReadSingle(), from.ReadSingle());
}
