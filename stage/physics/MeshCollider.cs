using System.Numerics;

namespace Stage;

/// <summary>The triangles of a mesh, hit from both sides. Without a mesh of its own it takes the one that its object shows.</summary>
public sealed class MeshCollider : Collider
{
    private TriangleTree? tree;

    public Mesh? Mesh
    {
        get;
        set
        {
            field = value;
            tree = null;
            MarkChanged();
        }
    }

    private TriangleTree Tree => tree ??= Mesh ? new TriangleTree(Mesh!.Vertices, Mesh.Indices) : new TriangleTree([], []);

    private protected override Bounds LocalBounds => Tree.Bounds;

    private protected override bool CastLocal(Vector3 origin, Vector3 direction, float max, out float distance, out Vector3 normal) =>
        Tree.Cast(origin, direction, max, out distance, out normal);

    internal override Vector3 FarthestLocal(Vector3 direction) => Tree.Farthest(direction);
}
