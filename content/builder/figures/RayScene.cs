/*
 * Sorts triangles into a binary tree of boxes once, then answers ray queries against it. The
 * constructor reorders the given array in place while Build and Split divide it, so that a leaf is
 * just a run of neighbours in it. Cast and IsBlocked share one walk, Follow, which skips boxes the
 * ray misses or enters too late. Queries change no fields, so several threads may ask at once.
 */
using System.Numerics;

namespace Builder.Figures;

/// <summary>Triangles that light can be sent through: nested boxes let a ray look at few of them.</summary>
internal sealed class RayScene
{
    /// <summary>
    /// A group of LeafSize or fewer is not split; Split tries the borders between Bins slices on
    /// each axis.
    /// </summary>
    private const int LeafSize = 2, Bins = 12;
    private readonly Triangle[] triangles;
    private readonly Shape[] shapes;
    private readonly List<Node> building = [];
    private readonly Node[] nodes;

    public RayScene(Triangle[] triangles)
    {
        this.triangles = triangles;
        Build(0, triangles.Length);
        nodes = [.. building];
        // Must come after Build, which moves triangles about: an index has to mean the same one in
        // both arrays.
        shapes = Array.ConvertAll(triangles, static t => new Shape(t.A, t.AB, t.AC));
    }

    /// <summary>Finds the nearest triangle on a ray; -1 when there is none.</summary>
    public int Cast(Vector3 origin, Vector3 direction, out float distance, out float u, out float v) =>
        Follow(origin, direction, float.MaxValue, false, out distance, out u, out v);

    /// <summary>Whether anything stands in a ray's way within a distance.</summary>
    public bool IsBlocked(Vector3 origin, Vector3 direction, float reach) => Follow(origin, direction, reach, true, out _, out _, out _) >= 0;

    public ref readonly Triangle this[int index] => ref triangles[index];

    /// <summary>
    /// The distance starts as the reach and shrinks with each hit, so later boxes and triangles
    /// must beat it. With takesAny the first hit ends the walk, and need not be the nearest.
    /// </summary>
    private int Follow(Vector3 origin, Vector3 direction, float reach, bool takesAny, out float distance, out float u, out float v)
    {
        (distance, u, v) = (reach, 0, 0);
        var (from, inverse) = (new Vector4(origin, 0), new Vector4(Vector3.One / direction, 0));
        var nearest = -1;
        // An inner node takes one entry off and puts back at most two, so 64 entries serve 63
        // levels of inner nodes.
        Span<int> open = stackalloc int[64];
        var count = 0;
        if (nodes[0].Enter(from, inverse) < reach)
            open[count++] = 0;
        while (count > 0)
        {
            ref readonly var node = ref nodes[open[--count]];
            if (node.Count > 0)
            {
                for (var i = node.First; i < node.First + node.Count; i++)
                {
                    if (!shapes[i].Meets(origin, direction, distance, out var at, out var a, out var b))
                        continue;
                    (nearest, distance, u, v) = (i, at, a, b);
                    if (takesAny)
                        return nearest;
                }
                continue;
            }
            // The nearer box first: what it holds may hide the other.
            var (first, second) = (node.First, node.Second);
            var (near, far) = (nodes[first].Enter(from, inverse), nodes[second].Enter(from, inverse));
            if (near > far)
                (first, second, near, far) = (second, first, far, near);
            // Pushed first so that the nearer box is popped before it. A missed box has
            // float.MaxValue and never passes.
            if (far < distance)
                open[count++] = second;
            if (near < distance)
                open[count++] = first;
        }
        return nearest;
    }

    /// <summary>
    /// Takes its place in the list before its children do, which makes the root node 0, where
    /// Follow starts. It is entered as a leaf and replaced once both children are built.
    /// </summary>
    private int Build(int first, int count)
    {
        var at = building.Count;
        var box = Box.Of(triangles.AsSpan(first, count));
        building.Add(new Node(new Vector4(box.Min, 0), new Vector4(box.Max, 0), first, 0, count));
        // A half of 0 or of all would repeat the same range without end, so the node stays a leaf.
        if (count <= LeafSize || Split(first, count, box) is not (> 0 and var half) || half == count)
            return at;
        var left = Build(first, half);
        var right = Build(first + half, count - half);
        building[at] = new Node(new Vector4(box.Min, 0), new Vector4(box.Max, 0), left, right, 0);
        return at;
    }

    /// <summary>Sorts triangles into two groups, so that rays meet as few boxes as can be, and answers the size of the first.</summary>
    private int Split(int first, int count, Box box)
    {
        var span = triangles.AsSpan(first, count);
        // The price of a group is its box's area times its triangles; a cut must cost less than
        // leaving the group whole.
        var (best, axis, edge) = (box.Area * count, -1, 0f);
        Span<Box> boxes = stackalloc Box[Bins];
        Span<int> counts = stackalloc int[Bins];
        for (var a = 0; a < 3; a++)
        {
            var (low, width) = (box.Min[a], (box.Max[a] - box.Min[a]) / Bins);
            if (width <= 0)
                continue;
            boxes.Fill(Box.Empty);
            counts.Clear();
            foreach (ref readonly var t in span)
            {
                // With low 0 and width 0.5, a middle of 3.2 falls in bin 6; one at 6 would give 12
                // and is held at 11.
                var bin = Math.Clamp((int)((t.Middle[a] - low) / width), 0, Bins - 1);
                boxes[bin] = boxes[bin].With(t);
                counts[bin]++;
            }
            for (var cut = 1; cut < Bins; cut++)
            {
                var (below, above, fewer, more) = (Box.Empty, Box.Empty, 0, 0);
                for (var i = 0; i < Bins; i++)
                    if (i < cut)
                        (below, fewer) = (below.With(boxes[i]), fewer + counts[i]);
                    else
                        (above, more) = (above.With(boxes[i]), more + counts[i]);
                // An empty box has an infinite area, and infinity times 0 is not a number, hence
                // the tests for empty groups.
                var cost = (fewer > 0 ? below.Area * fewer : 0) + (more > 0 ? above.Area * more : 0);
                if (fewer > 0 && more > 0 && cost < best)
                    (best, axis, edge) = (cost, a, low + width * cut);
            }
        }
        // No cut pays: up to 8 triangles stay together, while more are halved as they lie, 20 into
        // 10 and 10.
        if (axis < 0)
            return count <= 8 ? 0 : count / 2;
        var half = 0;
        // Swaps those below the edge to the front. Middles 5, 1, 4, 2 with edge 3 become 1, 2, 4,
        // 5, and half is 2.
        for (var i = 0; i < count; i++)
            if (span[i].Middle[axis] < edge)
                (span[half], span[i], half) = (span[i], span[half], half + 1);
        return half;
    }

    private readonly record struct Box(Vector3 Min, Vector3 Max)
    {
        /// <summary>
        /// Inside out, so that the first thing added sets both corners.
        /// </summary>
        public static readonly Box Empty = new(new Vector3(float.MaxValue), new Vector3(float.MinValue));

        /// <summary>
        /// Half the surface, which is enough for comparing: sides 2, 3 and 4 give 26.
        /// </summary>
        public float Area => (Max - Min) is var s ? s.X * s.Y + s.Y * s.Z + s.Z * s.X : 0;

        public static Box Of(ReadOnlySpan<Triangle> triangles)
        {
            var box = Empty;
            foreach (ref readonly var t in triangles)
                box = box.With(t);
            return box;
        }

        public Box With(Box other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

        public Box With(in Triangle t) =>
            new(
                Vector3.Min(Min, Vector3.Min(t.A, Vector3.Min(t.A + t.AB, t.A + t.AC))),
                Vector3.Max(Max, Vector3.Max(t.A, Vector3.Max(t.A + t.AB, t.A + t.AC))));
    }

    /// <summary>A leaf has triangles from <paramref name="First"/> on; other nodes have a count of 0 and two nodes below them.</summary>
    private readonly record struct Node(Vector4 Min, Vector4 Max, int First, int Second, int Count)
    {
        /// <summary>The distance at which a ray enters the box; endless when it does not.</summary>
        public float Enter(Vector4 origin, Vector4 inverse)
        {
            // Distances to the two planes of each axis; the ray is inside while it is between all
            // three pairs. From 0 with direction 0.5, planes at 2 and 4 are met at 4 and 8.
            var a = (Min - origin) * inverse;
            var b = (Max - origin) * inverse;
            var near = Vector4.MinNative(a, b);
            var far = Vector4.MaxNative(a, b);
            // The 0 makes a ray that starts inside enter at once, and rules out boxes behind it.
            var enter = MathF.Max(MathF.Max(near.X, near.Y), MathF.Max(near.Z, 0));
            return enter <= MathF.Min(MathF.Min(far.X, far.Y), far.Z) ? enter : float.MaxValue;
        }
    }

    /// <summary>What a ray needs of a triangle: a corner and two edges.</summary>
    private readonly record struct Shape(Vector3 A, Vector3 AB, Vector3 AC)
    {
        /// <summary>
        /// Solves for the point A + u * AB + v * AC on the ray; triangles are hit from both sides.
        /// The out values count only when it answers true.
        /// </summary>
        public bool Meets(Vector3 origin, Vector3 direction, float reach, out float distance, out float u, out float v)
        {
            (distance, u, v) = (0, 0, 0);
            var p = Vector3.Cross(direction, AC);
            var area = Vector3.Dot(AB, p);
            // The ray runs along the triangle's plane, or the triangle has no area.
            if (area == 0)
                return false;
            var scale = 1 / area;
            var from = origin - A;
            u = Vector3.Dot(from, p) * scale;
            // The slight slack keeps rays from slipping between triangles that share an edge.
            if (u < -1e-6f || u > 1 + 1e-6f)
                return false;
            var q = Vector3.Cross(from, AB);
            v = Vector3.Dot(direction, q) * scale;
            if (v < -1e-6f || u + v > 1 + 1e-6f)
                return false;
            distance = Vector3.Dot(AC, q) * scale;
            // Hits at the very start are left out, and one exactly at the reach does not count.
            return distance > 1e-4f && distance < reach;
        }
    }
}
