using System.Numerics;

namespace BrixEngine.Implement;

/// <summary>A navigation mesh as one kind of walker finds it: only the triangles that his mask allows.</summary>
internal sealed class NavGround
{
    private const int Forbidden = 0;

    /// <summary>For each triangle the number of its island: within one, every point can be reached from every other.</summary>
    private readonly int[] islands;

    public NavGround(NavMesh mesh, int mask)
    {
        Mesh = mesh;
        Across = Array.ConvertAll(mesh.Across, other => other != NavMesh.Nothing && (mesh.Flags[other / 3] & mask) != 0 ? other : NavMesh.Nothing);
        islands = new int[mesh.Flags.Length];
        for (var triangle = 0; triangle < islands.Length; triangle++)
        {
            if (islands[triangle] == Forbidden && (mesh.Flags[triangle] & mask) != 0)
                Flood(triangle, island: triangle + 1);
        }
    }

    public NavMesh Mesh { get; }

    /// <summary>For each edge the one across it, where the walker may go there.</summary>
    public int[] Across { get; }

    public NavSearch Search => field ??= new NavSearch(this);

    public bool Allows(int triangle) => islands[triangle] != Forbidden;

    /// <summary>The nearest place within a distance, seen from above.</summary>
    public NavPlace? Nearest(Vector3 point, float reach) => Nearest(point, 0, island: null) ?? Nearest(point, reach, island: null);

    /// <summary>The place nearest to the point that can be reached from the start; none for a point farther than the margin outside the whole mesh.</summary>
    public NavPlace? NearestReachable(NavPlace start, Vector3 point, float margin)
    {
        if (!(NavMesh.Distance(point, Vector3.Clamp(point, Mesh.Min, Mesh.Max)) <= margin))
            return null;

        for (var reach = 0f; ; reach = 2 * reach + margin)
        {
            if (Nearest(point, reach, islands[start.Triangle]) is { } place)
                return place;
        }
    }

    /// <summary>Walks straight towards the end, from triangle to triangle, and answers how far one gets.</summary>
    public Vector3 Walk(NavPlace start, Vector3 end)
    {
        var (from, triangle) = (Mesh.Inside(start), start.Triangle);
        for (var steps = 0; steps < islands.Length; steps++)
        {
            var (exit, share) = FindExit(triangle, from, end);
            if (exit == NavMesh.Nothing)
                return Mesh.OnPlane(triangle, end);
            if (Across[exit] == NavMesh.Nothing)
                return Mesh.OnPlane(triangle, Vector3.Lerp(from, end, share));

            triangle = Across[exit] / 3;
        }

        return start.Point;
    }

    /// <summary>The edge by which a line leaves the triangle, and after what share of its length; none when it ends inside.</summary>
    private (int Edge, float Share) FindExit(int triangle, Vector3 from, Vector3 to)
    {
        var (exit, least) = (NavMesh.Nothing, double.PositiveInfinity);
        for (var edge = 3 * triangle; edge < 3 * triangle + 3; edge++)
        {
            var (a, b) = (Mesh.StartOf(edge), Mesh.EndOf(edge));
            var (before, after) = (NavMesh.Side(a, b, from), NavMesh.Side(a, b, to));
            if (after < 0 && before > after && before / (before - after) is var share && share < least)
                (exit, least) = (edge, share);
        }

        return (exit, (float)least);
    }

    private NavPlace? Nearest(Vector3 point, float reach, int? island)
    {
        NavPlace? nearest = null;
        var (first, last) = (Mesh.SquareOf(point - new Vector3(reach)), Mesh.SquareOf(point + new Vector3(reach)));
        for (var row = first.Row; row <= last.Row; row++)
            for (var column = first.Column; column <= last.Column; column++)
                foreach (var triangle in Mesh.TrianglesIn(column, row))
                {
                    if (island is null ? !Allows(triangle) : islands[triangle] != island)
                        continue;

                    var candidate = Mesh.NearestIn(triangle, point);
                    if (NavMesh.Distance(candidate, point) is var distance && distance <= reach)
                        (nearest, reach) = (new NavPlace(triangle, candidate), distance);
                }

        return nearest;
    }

    private void Flood(int first, int island)
    {
        islands[first] = island;
        var open = new Stack<int>([first]);
        while (open.TryPop(out var triangle))
        {
            foreach (var other in Across.AsSpan(3 * triangle, 3))
            {
                if (other == NavMesh.Nothing || islands[other / 3] == island)
                    continue;

                islands[other / 3] = island;
                open.Push(other / 3);
            }
        }
    }
}
