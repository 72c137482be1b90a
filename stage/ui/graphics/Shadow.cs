using System.Numerics;

namespace Stage;

/// <summary>Repeats the object's graphics in one colour, moved a little, behind themselves.</summary>
public class Shadow : MeshEffect
{
    private Color color = new(0.2f, 0.13f, 0.08f, 0.4f);
    private Vector2 distance = new(0, -2);

    public Color Color { get => color; set => Set(ref color, value); }

    /// <summary>In canvas units, y up.</summary>
    public Vector2 Distance { get => distance; set => Set(ref distance, value); }

    public override void Modify(MeshBuilder mesh) => AddBehind(mesh, [Distance]);

    /// <summary>Puts copies at all offsets behind what is there.</summary>
    private protected void AddBehind(MeshBuilder mesh, ReadOnlySpan<Vector2> offsets)
    {
        var (vertexCount, indexCount) = (mesh.VertexCount, mesh.IndexCount);
        var tint = (Color32)Color;
        // What comes later is drawn over what came before: copies first, then the original again.
        for (var copy = 0; copy <= offsets.Length; copy++)
        {
            var isOriginal = copy == offsets.Length;
            for (var i = 0; i < vertexCount; i++)
            {
                var corner = mesh.Vertices[i];
                if (!isOriginal)
                {
                    corner.Position += new Vector3(offsets[copy], 0);
                    corner.Color = tint with { A = (byte)(tint.A * corner.Color.A / 255) };
                }
                mesh.AddVertex(corner);
            }
            for (var i = 0; i < indexCount; i += 3)
            {
                var first = vertexCount * (copy + 1);
                mesh.AddTriangle(mesh.Indices[i] + first, mesh.Indices[i + 1] + first, mesh.Indices[i + 2] + first);
            }
        }
        mesh.RemoveFirst(vertexCount, indexCount);
    }
}
