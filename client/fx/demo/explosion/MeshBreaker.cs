using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Takes a mesh apart: into the solids that it is made of, or into eighths if it is all of one piece.</summary>
internal static class MeshBreaker
{
    /// <summary>The pieces, each around its own middle, with the place of that middle in the world.</summary>
    public static IEnumerable<(Mesh Piece, Vector3 Place)> Break(Mesh mesh, Matrix4x4 toWorld)
    {
        var triangles = mesh.Indices.Chunk(3).ToList();
        var solids = SolidsOf(mesh, triangles);
        var pieces = triangles.ToLookup(triangle => solids[triangle[0]]);
        if (pieces.Count == 1)
            pieces = triangles.ToLookup(triangle => EighthOf(mesh, triangle));

        return pieces.Select(piece => Cut(mesh, [.. piece.SelectMany(static triangle => triangle)], toWorld));
    }

    /// <summary>A number for each vertex: the same for all that hang together by triangles, or lie at one place.</summary>
    private static int[] SolidsOf(Mesh mesh, List<int[]> triangles)
    {
        var firstAt = new Dictionary<Vector3, int>();
        int[] leader = [.. mesh.Vertices.Select((place, vertex) => firstAt.TryAdd(place, vertex) ? vertex : firstAt[place])];
        foreach (var triangle in triangles)
        {
            leader[Find(triangle[1])] = Find(triangle[0]);
            leader[Find(triangle[2])] = Find(triangle[0]);
        }

        return Array.ConvertAll(leader, Find);

        int Find(int vertex)
        {
            while (leader[vertex] != vertex)
                vertex = leader[vertex] = leader[leader[vertex]];

            return vertex;
        }
    }

    private static int EighthOf(Mesh mesh, int[] triangle)
    {
        var side = (mesh.Vertices[triangle[0]] + mesh.Vertices[triangle[1]] + mesh.Vertices[triangle[2]]) / 3 - mesh.Bounds.Center;
        return (side.X > 0 ? 1 : 0) + (side.Y > 0 ? 2 : 0) + (side.Z > 0 ? 4 : 0);
    }

    private static (Mesh, Vector3) Cut(Mesh mesh, int[] corners, Matrix4x4 toWorld)
    {
        var points = Array.ConvertAll(corners, corner => Vector3.Transform(mesh.Vertices[corner], toWorld));
        var middle = (points.Aggregate(Vector3.Min) + points.Aggregate(Vector3.Max)) / 2;
        var front = Enumerable.Range(0, corners.Length);
        var piece = new Mesh("shard")
        {
            Vertices = Array.ConvertAll(points, point => point - middle),
            Normals = Array.ConvertAll(Pick(mesh.Normals), normal => Vector3.TransformNormal(normal, toWorld).Unit()),
            Uv = Pick(mesh.Uv),
            Colors = Pick(mesh.Colors),
            // A piece may be an open shell, and is seen from behind too.
            Indices = [.. front, .. front.Reverse()],
        };
        return (piece, middle);

        T[] Pick<T>(T[] values) => values.Length == 0 ? [] : Array.ConvertAll(corners, corner => values[corner]);
    }
}
