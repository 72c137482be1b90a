using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage;

/// <summary>Takes the corners and triangles of a graphic while it is filled.</summary>
public sealed class MeshBuilder
{
    private readonly List<UIVertex> vertices = [];
    private readonly List<int> indices = [];

    public int VertexCount => vertices.Count;

    public int IndexCount => indices.Count;

    /// <summary>The corners, to be read and changed in place.</summary>
    public Span<UIVertex> Vertices => CollectionsMarshal.AsSpan(vertices);

    /// <summary>Three numbers of corners for each triangle, clockwise.</summary>
    public Span<int> Indices => CollectionsMarshal.AsSpan(indices);

    public void Clear()
    {
        vertices.Clear();
        indices.Clear();
    }

    public void AddVertex(in UIVertex vertex) => vertices.Add(vertex);

    public void AddVertex(float x, float y, float u, float v, Color32 color) => vertices.Add(new UIVertex(new Vector3(x, y, 0), color, new Vector2(u, v)));

    public void AddTriangle(int a, int b, int c)
    {
        indices.Add(a);
        indices.Add(b);
        indices.Add(c);
    }

    /// <summary>Adds the two triangles of four corners that follow each other around a rectangle, clockwise.</summary>
    public void AddQuadIndices(int first)
    {
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first + 2, first + 3, first);
    }

    /// <summary>Adds an upright rectangle; both areas are left, bottom, right, top.</summary>
    public void AddQuad(Vector4 area, Vector4 uv, Color32 color)
    {
        var first = vertices.Count;
        AddVertex(area.X, area.W, uv.X, uv.W, color);
        AddVertex(area.Z, area.W, uv.Z, uv.W, color);
        AddVertex(area.Z, area.Y, uv.Z, uv.Y, color);
        AddVertex(area.X, area.Y, uv.X, uv.Y, color);
        AddQuadIndices(first);
    }

    /// <summary>Takes out the corners and triangles that were added first; the others must not refer to them.</summary>
    internal void RemoveFirst(int vertexCount, int indexCount)
    {
        vertices.RemoveRange(0, vertexCount);
        indices.RemoveRange(0, indexCount);
        foreach (ref var index in Indices)
            index -= vertexCount;
    }

    /// <summary>Adds corners four by four, as texts and images make them: upper left, upper right, lower right, lower left.</summary>
    public void AddQuads(ReadOnlySpan<UIVertex> corners)
    {
        for (var i = 0; i + 3 < corners.Length; i += 4)
        {
            var first = vertices.Count;
            for (var corner = 0; corner < 4; corner++)
                vertices.Add(corners[i + corner]);
            AddQuadIndices(first);
        }
    }
}
