using System.Numerics;

namespace Builder.Figures;

/// <summary>Triangles that light can be sent through: nested boxes let a ray look at few of them.</summary>
internal sealed class RayScene
{
    private const int LeafSize = 4;
    private readonly Triangle[] triangles;
    private readonly List<Node> building = [];
    private readonly Node[] nodes;

    public RayScene(Triangle[] triangles)
    {
        this.triangles = triangles;
        Build(0, triangles.Length);
        nodes = [.. building];
    }

    public (Vector3 Min, Vector3 Max) Box => (nodes[0].Min, nodes[0].Max);

    /// <summary>Finds the nearest triangle on a ray; -1 when there is none.</summary>
    public int Cast(Vector3 origin, Vector3 direction, out float distance, out float u, out float v)
    {
        (distance, u, v) = (float.MaxValue, 0, 0);
        var inverse = Vector3.One / direction;
        var nearest = -1;
        Span<int> open = stackalloc int[64];
        var count = 1;
        open[0] = 0;
        while (count > 0)
        {
            ref readonly var node = ref nodes[open[--count]];
            if (!node.Meets(origin, inverse, distance))
                continue;
            if (node.Count == 0)
            {
                open[count++] = node.Second;
                open[count++] = node.First;
                continue;
            }
            for (var i = node.First; i < node.First + node.Count; i++)
                if (triangles[i].Meets(origin, direction, distance, out var at, out var a, out var b))
                    (nearest, distance, u, v) = (i, at, a, b);
        }
        return nearest;
    }

    /// <summary>Whether anything stands in a ray's way within a distance.</summary>
    public bool IsBlocked(Vector3 origin, Vector3 direction, float reach)
    {
        var inverse = Vector3.One / direction;
        Span<int> open = stackalloc int[64];
        var count = 1;
        open[0] = 0;
        while (count > 0)
        {
            ref readonly var node = ref nodes[open[--count]];
            if (!node.Meets(origin, inverse, reach))
                continue;
            if (node.Count == 0)
            {
                open[count++] = node.Second;
                open[count++] = node.First;
                continue;
            }
            for (var i = node.First; i < node.First + node.Count; i++)
                if (triangles[i].Meets(origin, direction, reach, out _, out _, out _))
                    return true;
        }
        return false;
    }

    public ref readonly Triangle this[int index] => ref triangles[index];

    private int Build(int first, int count)
    {
        var at = building.Count;
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (ref readonly var t in triangles.AsSpan(first, count))
        {
            min = Vector3.Min(min, Vector3.Min(t.A, Vector3.Min(t.A + t.AB, t.A + t.AC)));
            max = Vector3.Max(max, Vector3.Max(t.A, Vector3.Max(t.A + t.AB, t.A + t.AC)));
        }
        building.Add(new Node(min, max, first, 0, count));
        if (count <= LeafSize)
            return at;
        var size = max - min;
        var axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
        triangles.AsSpan(first, count).Sort((a, b) => a.Middle[axis].CompareTo(b.Middle[axis]));
        var left = Build(first, count / 2);
        var right = Build(first + count / 2, count - count / 2);
        building[at] = new Node(min, max, left, right, 0);
        return at;
    }

    /// <summary>A leaf has triangles from <paramref name="First"/> on; other nodes have a count of 0 and two nodes below them.</summary>
    private readonly record struct Node(Vector3 Min, Vector3 Max, int First, int Second, int Count)
    {
        public bool Meets(Vector3 origin, Vector3 inverse, float reach)
        {
            var a = (Min - origin) * inverse;
            var b = (Max - origin) * inverse;
            var near = Vector3.MinNative(a, b);
            var far = Vector3.MaxNative(a, b);
            return MathF.Max(MathF.Max(near.X, near.Y), MathF.Max(near.Z, 0)) <= MathF.Min(MathF.Min(far.X, far.Y), MathF.Min(far.Z, reach));
        }
    }
}
