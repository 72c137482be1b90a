using System.Numerics;

namespace Stage;

/// <summary>A mesh of rectangles that is filled anew for every picture and keeps its room.</summary>
internal sealed class ParticleMesh
{
    private int room;

    public Mesh Mesh { get; } = new("particles") { IsDynamic = true, VertexCount = 0, Parts = new MeshPart[1] };

    public int Count { get; private set; }

    /// <summary>Starts over with room for a number of rectangles.</summary>
    public void Begin(int count)
    {
        Count = 0;
        if (count <= room)
            return;
        room = Math.Max(count, Math.Max(16, room * 2));
        (Mesh.Vertices, Mesh.Uv, Mesh.Colors) = (new Vector3[room * 4], new Vector2[room * 4], new Color32[room * 4]);
        Mesh.Indices = new int[room * 6];
        ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
        for (var i = 0; i < Mesh.Indices.Length; i++)
            Mesh.Indices[i] = i / 6 * 4 + corners[i % 6];
    }

    /// <param name="uv">Left, bottom, right, top.</param>
    public void Add(Vector3 middle, Vector3 right, Vector3 up, Vector4 uv, Color32 color) =>
        Add(middle - right - up, middle - right + up, middle + right + up, middle + right - up, uv, color, color);

    /// <summary>Adds a rectangle by its corners: lower left, upper left, upper right, lower right; the last two may have another colour.</summary>
    public void Add(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector4 uv, Color32 left, Color32 right)
    {
        var at = Count++ * 4;
        var (vertices, uvs, colors) = (Mesh.Vertices, Mesh.Uv, Mesh.Colors);
        (vertices[at], vertices[at + 1], vertices[at + 2], vertices[at + 3]) = (a, b, c, d);
        (uvs[at], uvs[at + 1], uvs[at + 2], uvs[at + 3]) = (new(uv.X, uv.Y), new(uv.X, uv.W), new(uv.Z, uv.W), new(uv.Z, uv.Y));
        (colors[at], colors[at + 1], colors[at + 2], colors[at + 3]) = (left, left, right, right);
    }

    public void End()
    {
        Mesh.VertexCount = Count * 4;
        Mesh.Parts[0] = new MeshPart(0, Count * 6);
        Mesh.MarkChanged();
    }
}
