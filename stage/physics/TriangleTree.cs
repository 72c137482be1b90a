/*
 * Sorts triangles into a binary tree of boxes once, in the constructor, and answers rays from it.
 * Build splits a range of the triangle list in two until a leaf is small enough, and Cast walks
 * down from node 0, skipping boxes that begin beyond the nearest hit so far. Farthest does without
 * the tree and goes through the corners. The corners are copied, so later changes to the given
 * vertices do not reach the tree.
 */
using System.Numerics;

namespace Stage;

/// <summary>The triangles of a mesh in nested boxes, so that a ray looks at few of them.</summary>
public sealed class TriangleTree
{
    private const int LeafSize = 4;
    private readonly Vector3[] corners;
    /// <summary>
    /// Triangle numbers, reordered by Build so that a leaf is one unbroken range. Triangle n has
    /// its corners at 3n, 3n + 1 and 3n + 2.
    /// </summary>
    private readonly int[] triangles;
    private readonly List<Node> nodes = [];

    public TriangleTree(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> indices)
    {
        corners = new Vector3[indices.Length];
        for (var i = 0; i < indices.Length; i++)
            corners[i] = vertices[indices[i]];
        triangles = [.. Enumerable.Range(0, indices.Length / 3)];
        if (triangles.Length > 0)
            Build(0, triangles.Length);
    }

    public Bounds Bounds => nodes.Count > 0 ? nodes[0].Box : default;

    /// <summary>Finds the nearest triangle that a ray meets, from either side. The distance counts in lengths of the direction.</summary>
    public bool Cast(Vector3 origin, Vector3 direction, float max, out float distance, out Vector3 normal)
    {
        // Serves as the limit too: it shrinks with each hit, so farther boxes and triangles drop
        // out.
        distance = max;
        normal = default;
        if (nodes.Count == 0)
            return false;
        // Halving keeps the tree shallow, and a level adds at most one waiting node, so 64 places
        // suffice.
        Span<int> open = stackalloc int[64];
        var count = 1;
        open[0] = 0;
        var inverse = RayBox.Invert(direction);
        var nearest = -1;
        while (count > 0)
        {
            var node = nodes[open[--count]];
            if (!RayBox.Meets(node.Box, origin, inverse, distance))
                continue;
            if (node.Count == 0)
            {
                open[count++] = node.First;
                open[count++] = node.Second;
                continue;
            }
            for (var i = node.First; i < node.First + node.Count; i++)
                if (Meets(triangles[i], origin, direction, ref distance))
                    nearest = triangles[i];
        }
        if (nearest < 0)
            return false;
        normal = Vector3.Cross(corners[nearest * 3 + 1] - corners[nearest * 3], corners[nearest * 3 + 2] - corners[nearest * 3]);
        // The normal faces the side the ray came from, whatever the winding of the triangle. Its
        // length is not 1.
        if (Vector3.Dot(normal, direction) > 0)
            normal = -normal;
        return true;
    }

    /// <summary>
    /// Gives the zero vector when there are no corners.
    /// </summary>
    internal Vector3 Farthest(Vector3 direction)
    {
        var best = Vector3.Zero;
        var most = float.NegativeInfinity;
        foreach (var corner in corners)
        {
            var reach = Vector3.Dot(corner, direction);
            if (reach > most)
                (best, most) = (corner, reach);
        }
        return best;
    }

    private bool Meets(int triangle, Vector3 origin, Vector3 direction, ref float distance)
    {
        var a = corners[triangle * 3];
        var (ab, ac) = (corners[triangle * 3 + 1] - a, corners[triangle * 3 + 2] - a);
        var p = Vector3.Cross(direction, ac);
        // Zero when the ray runs along the plane or the triangle has no area. The sign tells the
        // side, and dividing by it lets both sides be hit.
        var area = Vector3.Dot(ab, p);
        if (area == 0)
            return false;
        var from = origin - a;
        var u = Vector3.Dot(from, p) / area;
        var q = Vector3.Cross(from, ab);
        var v = Vector3.Dot(direction, q) / area;
        // For corners (0, 0, 0), (1, 0, 0), (0, 1, 0) and a ray from (0.25, 0.25, -2) along z,
        // area is -1, u and v are 0.25 and this is 2.
        var at = Vector3.Dot(ac, q) / area;
        // The edges are a hair wide: a ray must not slip between two triangles.
        if (u < -1e-6f || v < -1e-6f || u + v > 1 + 1e-6f || at < 0 || at >= distance)
            return false;
        distance = at;
        return true;
    }

    private int Build(int first, int count)
    {
        var at = nodes.Count;
        var box = new Bounds(corners[triangles[first] * 3], corners[triangles[first] * 3]);
        for (var i = first; i < first + count; i++)
            for (var corner = 0; corner < 3; corner++)
                box = box.Including(corners[triangles[i] * 3 + corner]);
        // Takes its place before its children do, so that the root is node 0; a node that is split
        // gets overwritten below.
        nodes.Add(new Node(box, first, 0, count));
        if (count <= LeafSize)
            return at;

        var size = box.Size;
        var axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
        triangles.AsSpan(first, count).Sort((a, b) => Middle(a, axis).CompareTo(Middle(b, axis)));
        // Split by number, not by place: 5 triangles become 2 and 3. Neither half is empty, even
        // when all the middles coincide.
        var half = count / 2;
        var left = Build(first, half);
        var right = Build(first + half, count - half);
        nodes[at] = new Node(box, left, right, 0);
        return at;
    }

    /// <summary>
    /// Three times the middle, which sorts just the same.
    /// </summary>
    private float Middle(int triangle, int axis) =>
        corners[triangle * 3][axis] + corners[triangle * 3 + 1][axis] + corners[triangle * 3 + 2][axis];

    /// <summary>A leaf has triangles from <paramref name="First"/> on; other nodes have a count of 0 and two nodes below them.</summary>
    private readonly record struct Node(Bounds Box, int First, int Second, int Count);
}
