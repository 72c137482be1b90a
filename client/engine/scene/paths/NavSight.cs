using System.Numerics;

namespace BrixEngine.Implement;

/// <summary>Tells which bends of the ground can be walked to in a straight line. A bend is a corner of its rim that juts into it: only there does a tight path turn.</summary>
/// <remarks>The view spreads from triangle to triangle, through ever narrower gaps.</remarks>
internal sealed class NavSight
{
    private readonly NavGround ground;
    private readonly NavMesh mesh;
    private readonly ILookup<int, int> edgesByCorner;
    private readonly bool[] isBend;
    private readonly int[]?[] seenFromBend;
    private readonly Stack<Gap> gaps = [];
    private readonly List<int> scratch = [];

    public NavSight(NavGround ground)
    {
        (this.ground, mesh) = (ground, ground.Mesh);
        edgesByCorner = Enumerable.Range(0, mesh.Edges.Length).Where(edge => ground.Allows(edge / 3)).ToLookup(edge => mesh.Edges[edge]);
        isBend = [.. Enumerable.Range(0, mesh.Corners.Length).Select(IsBend)];
        seenFromBend = new int[]?[mesh.Corners.Length];
    }

    /// <summary>Lists the bends that are seen from a place, some perhaps twice, and answers whether the other place is.</summary>
    public bool Look(NavPlace from, NavPlace other, List<int> bends)
    {
        bends.Clear();
        for (var edge = 3 * from.Triangle; edge < 3 * from.Triangle + 3; edge++)
            LookAcross(edge, bends);

        return Spread(mesh.Inside(from), other, bends) || from.Triangle == other.Triangle;
    }

    /// <summary>The bends that are seen from a bend; worked out once.</summary>
    public int[] SeenFrom(int bend)
    {
        if (seenFromBend[bend] is { } known)
            return known;

        scratch.Clear();
        foreach (var edge in edgesByCorner[bend])
            LookAcross(NavMesh.Next(edge), scratch);

        Spread(mesh.Corners[bend], new NavPlace(NavMesh.Nothing, default), scratch);
        return seenFromBend[bend] = [.. scratch.Distinct()];
    }

    private void LookAcross(int edge, List<int> bends)
    {
        Note(mesh.Edges[edge], bends);
        Note(mesh.Edges[NavMesh.Next(edge)], bends);
        gaps.Push(new Gap(edge, mesh.StartOf(edge), mesh.EndOf(edge)));
    }

    private bool Spread(Vector3 eye, NavPlace other, List<int> bends)
    {
        var seesOther = false;
        while (gaps.TryPop(out var gap))
        {
            var entry = ground.Across[gap.Edge];
            if (entry == NavMesh.Nothing)
                continue;

            if (entry / 3 == other.Triangle)
                seesOther |= NavMesh.Side(eye, gap.Right, other.Point) >= 0 && NavMesh.Side(eye, gap.Left, other.Point) <= 0;

            var rightExit = NavMesh.Next(entry);
            var leftExit = NavMesh.Next(rightExit);
            var tip = mesh.StartOf(leftExit);
            var (fromRight, fromLeft) = (NavMesh.Side(eye, gap.Right, tip), NavMesh.Side(eye, gap.Left, tip));
            if (fromRight >= 0 && fromLeft <= 0)
                Note(mesh.Edges[leftExit], bends);
            if (fromRight > 0)
                gaps.Push(new Gap(rightExit, gap.Right, fromLeft < 0 ? tip : gap.Left));
            if (fromLeft < 0)
                gaps.Push(new Gap(leftExit, fromRight > 0 ? tip : gap.Right, gap.Left));
        }

        return seesOther;
    }

    private void Note(int corner, List<int> bends)
    {
        if (isBend[corner])
            bends.Add(corner);
    }

    private bool IsBend(int corner)
    {
        var (isOnRim, angle) = (false, 0.0);
        foreach (var edge in edgesByCorner[corner])
        {
            var (here, a, b) = (mesh.StartOf(edge), mesh.EndOf(edge), mesh.EndOf(NavMesh.Next(edge)));
            var along = ((double)a.X - here.X) * ((double)b.X - here.X) + ((double)a.Z - here.Z) * ((double)b.Z - here.Z);
            angle += Math.Atan2(NavMesh.Side(here, a, b), along);
            isOnRim |= ground.Across[edge] == NavMesh.Nothing;
        }

        return isOnRim && angle > Math.PI + 1e-12;
    }

    /// <summary>What is seen through an edge lies between the rays from the eye through two points.</summary>
    private readonly record struct Gap(int Edge, Vector3 Right, Vector3 Left);
}
