/*
 * Works out which places and lines lie on the ground of a navigation mesh and how long the
 * shortest way between two places is, so that tests can hold the path search against it. The
 * constructor merges the triangles whose flags meet the mask into one shape. Covers asks that
 * shape, and Shortest builds on Covers by trying ways over the shape's corners. Corners and Ways
 * are costly, so they are worked out on first use and kept.
 */
using System.Numerics;
using BrixEngine.Implement;
using NetTopologySuite.Geometries;
using NetTopologySuite.Geometries.Prepared;
using NetTopologySuite.Operation.OverlayNG;

namespace Tests.Land;

/// <summary>Judges paths without knowing of triangles and their neighbours: by the outline of the ground, and by every line between its corners.</summary>
internal sealed class RopeJudge
{
    private const double Slack = 1e-3;

    private readonly Geometry ground;
    private readonly IPreparedGeometry roomy;

    public RopeJudge(byte[] navmesh, int mask)
    {
        var mesh = NavMeshFile.Read(navmesh);
        var triangles = Enumerable.Range(0, mesh.Flags.Length).Where(t => (mesh.Flags[t] & mask) != 0).Select(mesh.CornersOf)
            .Select(static t => new Polygon(new LinearRing([.. new[] { t.A, t.B, t.C, t.A }.Select(static corner => new Coordinate(corner.Z, corner.X))])));
        ground = OverlayNGRobust.Union(triangles.Cast<Geometry>());
        // Widened by a millimetre, so that rounding does not push points on the very edge off the
        // ground.
        roomy = PreparedGeometryFactory.Prepare(ground.Buffer(Slack, 1));
    }

    private Vector3[] Corners => field ??= [.. ground.Boundary.Coordinates.Distinct().Select(static c => new Vector3((float)c.X, 0, (float)c.Y))];

    /// <summary>The shortest way between every two corners.</summary>
    private float[,] Ways => field ??= MeasureWays();

    public bool Covers(Vector3 point) => roomy.Covers(new Point(point.X, point.Z));

    /// <summary>
    /// Ends closer together than Slack make a line of almost no length, so they are judged as a
    /// single point.
    /// </summary>
    public bool Covers(Vector3 from, Vector3 to) =>
        NavMesh.Distance(from, to) < Slack ? Covers(from) : roomy.Covers(new LineString([new Coordinate(from.X, from.Z), new Coordinate(to.X, to.Z)]));

    /// <summary>Endless when there is no way.</summary>
    public float Shortest(Vector3 from, Vector3 to)
    {
        var (first, last) = (Array.ConvertAll(Corners, corner => Straight(from, corner)), Array.ConvertAll(Corners, corner => Straight(corner, to)));
        var shortest = Straight(from, to);
        // A shortest way bends only at corners: it runs to corner i, on to corner k and then to
        // the goal. Where i equals k, Ways is 0 and there is one bend.
        for (var i = 0; i < first.Length; i++)
            for (var k = 0; k < last.Length && float.IsFinite(first[i]); k++)
                shortest = MathF.Min(shortest, first[i] + Ways[i, k] + last[k]);
        return shortest;
    }

    private float Straight(Vector3 from, Vector3 to) => Covers(from, to) ? NavMesh.Distance(from, to) : float.PositiveInfinity;

    private float[,] MeasureWays()
    {
        var count = Corners.Length;
        var ways = new float[count, count];
        for (var i = 0; i < count; i++)
            for (var k = 0; k < i; k++)
                ways[i, k] = ways[k, i] = Straight(Corners[i], Corners[k]);
        // Floyd-Warshall: the corner passed over must be the outermost loop, so that each round
        // can build on ways already shortened over earlier corners.
        for (var over = 0; over < count; over++)
            for (var i = 0; i < count; i++)
                for (var k = 0; k < count; k++)
                    ways[i, k] = MathF.Min(ways[i, k], ways[i, over] + ways[over, k]);
        return ways;
    }
}
