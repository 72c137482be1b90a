/*
 * Turns a mesh into bytes and back. The public methods handle a whole file with its mark, the
 * internal ones only the body, so that a body can stand within a larger stream. A body is six
 * lists, each an element count followed by the raw elements, and both sides must keep the same
 * order and element types. Weights, bind poses and parts are not written.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage;

/// <summary>The compact form of a mesh: what the builder writes and the game reads, alone or within a model.</summary>
public static class MeshFile
{
    /// <summary>
    /// Indices are stored in 16 bits. With 65535 vertices the highest index is 65534, which still
    /// fits.
    /// </summary>
    public const int MaxVertices = ushort.MaxValue;

    private static ReadOnlySpan<byte> Mark => "mesh 1\n"u8;

    public static byte[] Write(Mesh mesh)
    {
        var stream = new MemoryStream();
        var to = new BinaryWriter(stream);
        to.Write(Mark);
        Write(to, mesh);
        return stream.ToArray();
    }

    /// <exception cref="InvalidDataException">The file is damaged.</exception>
    public static Mesh Read(byte[] bytes, string name)
    {
        if (!bytes.AsSpan().StartsWith(Mark))
            throw new InvalidDataException($"{name}: not a mesh");
        try
        {
            return Read(new BinaryReader(new MemoryStream(bytes, Mark.Length, bytes.Length - Mark.Length)), name);
        }
        catch (Exception e) when (e is EndOfStreamException or InvalidDataException)
        {
            throw new InvalidDataException($"{name}: the mesh is damaged ({e.Message})", e);
        }
    }

    internal static void Write(BinaryWriter to, Mesh mesh)
    {
        // Without this check the cast to ushort below could wrap large indices round to other
        // vertices.
        ArgumentOutOfRangeException.ThrowIfGreaterThan(mesh.Vertices.Length, MaxVertices);
        WriteList(to, mesh.Vertices);
        WriteList(to, Array.ConvertAll(mesh.Normals, SmallNormal.Of));
        WriteList(to, mesh.Colors);
        WriteList(to, mesh.Uv);
        WriteList(to, mesh.Uv2);
        WriteList(to, Array.ConvertAll(mesh.Indices, static index => (ushort)index));
    }

    internal static Mesh Read(BinaryReader from, string name)
    {
        var mesh = new Mesh(name)
        {
            Vertices = ReadList<Vector3>(from),
            Normals = Array.ConvertAll(ReadList<SmallNormal>(from), static normal => normal.Direction),
            Colors = ReadList<Color32>(from),
            Uv = ReadList<Vector2>(from),
            Uv2 = ReadList<Vector2>(from),
            Indices = Array.ConvertAll(ReadList<ushort>(from), static index => (int)index),
        };
        // The indices come from ushort and cannot be negative, so only the upper end is tested.
        if (mesh.Indices.Length % 3 != 0 || Array.Exists(mesh.Indices, index => index >= mesh.Vertices.Length))
            throw new InvalidDataException("a triangle has a corner that is not there");
        return mesh;
    }

    private static void WriteList<T>(BinaryWriter to, T[] list) where T : unmanaged
    {
        to.Write(list.Length);
        to.Write(MemoryMarshal.AsBytes(list.AsSpan()));
    }

    private static unsafe T[] ReadList<T>(BinaryReader from) where T : unmanaged
    {
        var count = from.ReadInt32();
        // Tested before the array is made, so a damaged count cannot ask for huge memory. With 30
        // bytes left, a list of 12-byte vectors may have at most 2 elements.
        if (count < 0 || count > (from.BaseStream.Length - from.BaseStream.Position) / sizeof(T))
            throw new InvalidDataException("a list is longer than the file");
        var list = new T[count];
        from.BaseStream.ReadExactly(MemoryMarshal.AsBytes(list.AsSpan()));
        return list;
    }

    private readonly record struct SmallNormal(sbyte X, sbyte Y, sbyte Z)
    {
        /// <summary>
        /// Rounding changes the length a little, so the direction is brought back to unit length.
        /// </summary>
        public Vector3 Direction => new Vector3(X, Y, Z).Unit();

        public static SmallNormal Of(Vector3 normal) => new(Small(normal.X), Small(normal.Y), Small(normal.Z));

        /// <summary>
        /// Maps -1 to 1 onto -127 to 127, so normals must have unit length or less: 0.6 becomes
        /// 76.2 and is kept as 76.
        /// </summary>
        private static sbyte Small(float share) => (sbyte)MathF.Round(share * sbyte.MaxValue);
    }
}
