/*
 * Turns a navigation mesh into bytes and back, as raw memory in the machine's own byte order.
 * Write and Read must keep the same order of parts, because nothing but the two counts tells where
 * a list ends. Read checks the length before it takes the lists, and the lists before it builds
 * the mesh, so damaged data ends in an exception.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace BrixEngine.Implement;

/// <summary>The bytes of a navigation mesh: a mark, the numbers of corners and of triangles, and the four lists of <see cref="NavMesh"/>.</summary>
public static class NavMeshFile
{
    /// <summary>
    /// Each triangle has three edges, three neighbours and one set of flags, hence seven numbers.
    /// </summary>
    private const int CornerBytes = 3 * sizeof(float), TriangleBytes = 7 * sizeof(int);

    /// <summary>No level is this large, and beyond it numbers are too coarse to walk on.</summary>
    private const float MaxCoordinate = 100_000;

    private static ReadOnlySpan<byte> Mark => "navmesh1"u8;

    public static byte[] Write(NavMesh mesh)
    {
        int[] counts = [mesh.Corners.Length, mesh.Flags.Length];
        return [.. Mark, .. Bytes(counts), .. Bytes(mesh.Corners), .. Bytes(mesh.Edges), .. Bytes(mesh.Across), .. Bytes(mesh.Flags)];
    }

    /// <exception cref="InvalidDataException">The data is damaged.</exception>
    public static NavMesh Read(ReadOnlySpan<byte> data)
    {
        Require(data.StartsWith(Mark) && data.Length >= Mark.Length + 2 * sizeof(int), "it is no navigation mesh");
        data = data[Mark.Length..];
        var counts = Take<int>(ref data, 2);
        var (cornerCount, triangles) = (counts[0], counts[1]);
        // The sum is done in long because large counts would overflow an int and might match by
        // accident. Four corners and two triangles need 48 + 56 = 104 bytes.
        Require(cornerCount > 0 && triangles > 0 && (long)cornerCount * CornerBytes + (long)triangles * TriangleBytes == data.Length, "its length does not fit its counts");

        var corners = Take<Vector3>(ref data, cornerCount);
        var edges = Take<int>(ref data, 3 * triangles);
        var across = Take<int>(ref data, 3 * triangles);
        // A NaN coordinate fails this comparison too, so it is refused as well.
        Require(Array.TrueForAll(corners, static corner => corner.Length() < MaxCoordinate), "a corner lies nowhere");
        // This must precede the loop, which uses these numbers as indexes.
        Require(Array.TrueForAll(edges, corner => corner >= 0 && corner < cornerCount), "a triangle has a corner that is not there");
        for (var edge = 0; edge < edges.Length; edge++)
        {
            var (next, other) = (NavMesh.Next(edge), across[edge]);
            Require(NavMesh.Side(corners[edges[edge]], corners[edges[next]], corners[edges[NavMesh.Next(next)]]) > 0, "a triangle is flat or turned over");
            // Neighbours must name each other, and the other edge must start where this one ends,
            // so both run in opposite directions.
            Require(other == NavMesh.Nothing || (other >= 0 && other < edges.Length && across[other] == edge && edges[other] == edges[next]), "neighbours do not fit");
        }

        return new NavMesh(corners, edges, across, Take<int>(ref data, triangles));
    }

    private static ReadOnlySpan<byte> Bytes<T>(T[] list)
        where T : unmanaged => MemoryMarshal.AsBytes(list.AsSpan());

    private static T[] Take<T>(ref ReadOnlySpan<byte> data, int count)
        where T : unmanaged
    {
        var list = MemoryMarshal.Cast<byte, T>(data)[..count].ToArray();
        // Moves the caller's span on, so the next call starts at the next list.
        data = data[Bytes(list).Length..];
        return list;
    }

    private static void Require(bool holds, string otherwise)
    {
        if (!holds)
            throw new InvalidDataException(otherwise);
    }
}
