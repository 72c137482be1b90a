using System.Numerics;

namespace Stage;

/// <summary>Triangles for drawing. After changing an array in place, call <see cref="MarkChanged"/>.</summary>
/// <remarks>
/// Front faces are clockwise. Arrays other than <see cref="Vertices"/> may stay empty. Only the first <see cref="VertexCount"/>
/// vertices count, so that buffers can be kept.
/// </remarks>
public sealed class Mesh(string name = "") : StageObject
{
    private string name = name;
    private Bounds? bounds;
    private Bounds?[]? boneBounds;
    private TriangleTree? tree;

    public override string Name { get => name; set => name = value; }

    public Vector3[] Vertices { get; set; } = [];

    public Vector3[] Normals { get; set; } = [];

    public Vector2[] Uv { get; set; } = [];

    public Vector2[] Uv2 { get; set; } = [];

    public Color32[] Colors { get; set; } = [];

    /// <summary>Up to four bones a vertex, numbers into the renderer's list of bones.</summary>
    public BoneWeights[] Weights { get; set; } = [];

    /// <summary>For each bone, the matrix from the mesh's space into the bone's in the pose in which it was bound.</summary>
    public Matrix4x4[] BindPoses { get; set; } = [];

    /// <summary>The triangles of all parts, three vertex numbers each.</summary>
    public int[] Indices { get; set; } = [];

    /// <summary>Where each part begins and how many indices it has; a material slot draws one part.</summary>
    public MeshPart[] Parts { get; set; } = [];

    public int VertexCount { get; set; } = -1;

    /// <summary>Whether the mesh changes often.</summary>
    public bool IsDynamic { get; set; }

    public Bounds Bounds => bounds ??= Measure();

    /// <summary>For each bone the box around the vertices that it moves, in the bone's space; null where it moves none.</summary>
    internal Bounds?[] BoneBounds => boneBounds ??= MeasureBones();

    /// <summary>The triangles as rays want them, for all colliders of this mesh.</summary>
    internal TriangleTree Tree => tree ??= new TriangleTree(Vertices, Indices);

    /// <summary>How many vertices count.</summary>
    internal int Count => VertexCount < 0 ? Vertices.Length : VertexCount;

    internal int Version { get; private set; }

    /// <summary>The renderer's business.</summary>
    internal uint GpuId, GpuVertices, GpuIndices, GpuWeights;

    internal int GpuVersion = -1;

    internal bool NeedsFourBones;

    public void MarkChanged()
    {
        Version++;
        bounds = null;
        boneBounds = null;
        if (tree is not null)
            Physics.MarkChanged();
        tree = null;
    }

    protected internal override void Free() => GpuBin.Mesh(this);

    /// <summary>A mesh that nobody holds any more leaves the graphics card too.</summary>
    ~Mesh() => GpuBin.Mesh(this);

    private Bounds Measure()
    {
        var count = Count;
        if (count == 0)
            return default;
        var box = new Bounds(Vertices[0], Vertices[0]);
        for (var i = 1; i < count; i++)
            box = box.Including(Vertices[i]);
        return box;
    }

    private Bounds?[] MeasureBones()
    {
        var boxes = new Bounds?[BindPoses.Length];
        for (var i = 0; i < Math.Min(Count, Weights.Length); i++)
        {
            var w = Weights[i];
            ReadOnlySpan<(byte Bone, float Weight)> shares = [(w.Bone0, w.Weight0), (w.Bone1, w.Weight1), (w.Bone2, w.Weight2), (w.Bone3, w.Weight3)];
            foreach (var (bone, weight) in shares)
            {
                if (weight <= 0 || bone >= boxes.Length)
                    continue;
                var point = Vector3.Transform(Vertices[i], BindPoses[bone]);
                boxes[bone] = boxes[bone]?.Including(point) ?? new Bounds(point, point);
            }
        }
        return boxes;
    }
}
