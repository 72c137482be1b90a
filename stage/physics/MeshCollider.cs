using System.Numerics;

namespace Stage;

/// <summary>The triangles of a mesh, hit from both sides. Without a mesh of its own it takes the one that its object shows.</summary>
public sealed class MeshCollider : Collider
{
    private static readonly TriangleTree nothing = new([], []);
    private TriangleTree? measured;

    public Mesh? Mesh
    {
        get;
        set
        {
            field = value;
            MarkChanged();
        }
    }

    /// <summary>The mesh whose shape it has.</summary>
    internal Mesh? Shown => (Mesh ? Mesh : Get<MeshRenderer>()?.Mesh) is { IsDestroyed: false } mesh ? mesh : null;

    private TriangleTree Tree => Shown?.Tree ?? nothing;

    private protected override Bounds LocalBounds => Tree.Bounds;

    private protected override bool CastLocal(Vector3 origin, Vector3 direction, float max, out float distance, out Vector3 normal) =>
        Tree.Cast(origin, direction, max, out distance, out normal);

    internal override Vector3 FarthestLocal(Vector3 direction) => Tree.Farthest(direction);

    private protected override bool TakeNewShape()
    {
        var last = measured;
        measured = Tree;
        return measured != last;
    }
}
