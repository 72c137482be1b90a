using System.Numerics;
using BrixEngine.Implement;
using NetTopologySuite.Geometries;
using NetTopologySuite.Geometries.Prepared;
using NetTopologySuite.Operation.Buffer;
using NetTopologySuite.Operation.OverlayNG;
using NetTopologySuite.Operation.Polygonize;
using NetTopologySuite.Triangulate.Polygon;

namespace Builder.Levels;

/// <summary>Cuts walkable ground into the triangles of a navigation mesh.</summary>
/// <param name="heightAt">The height of the ground at x and z.</param>
internal sealed class NavMeshCutter(Func<Vector2, float> heightAt)
{
    /// <summary>Corners lie on a raster that single numbers hold exactly: what is straight here is straight in the game.</summary>
    private static readonly PrecisionModel raster = new(256);

    private static readonly BufferParameters sharpCorners = new() { JoinStyle = JoinStyle.Mitre, MitreLimit = 2, SimplifyFactor = 0.1 };

    private readonly OrderedDictionary<Vector2, Vector3> corners = [];
    private readonly List<int> edges = [], flags = [];

    /// <param name="walks">Where one can go, with the flags of that ground; later ones lie over earlier ones.</param>
    /// <param name="radius">How far walkers keep from the edges of the ground and from obstacles.</param>
    /// <param name="span">The side of the squares that no triangle reaches beyond, so that they follow hills.</param>
    public NavMesh Cut(IReadOnlyList<(Area Area, int Flags)> walks, IEnumerable<Area> obstacles, float radius, float span)
    {
        var outlines = walks.Select(static walk => walk.Area.ToPolygon()).ToList();
        var blocked = obstacles.Select(obstacle => obstacle.ToPolygon().ConvexHull().Buffer(radius, sharpCorners));
        var ground = OverlayNG.Overlay(Join(outlines).Buffer(-radius, sharpCorners), Join(blocked), OverlayNG.DIFFERENCE, raster);

        // All lines are cut at each other first, so that neighbouring pieces have the same corners along their border.
        var pieces = new Polygonizer();
        pieces.Add(OverlayNG.Overlay(ground.Boundary, new MultiLineString([.. outlines.Skip(1).Select(static o => o.Shell), .. Squares(ground.EnvelopeInternal, span)]), OverlayNG.UNION, raster));
        var walkable = PreparedGeometryFactory.Prepare(ground);
        foreach (var piece in pieces.GetPolygons())
        {
            var inside = piece.InteriorPoint;
            if (walkable.Intersects(inside))
                AddPiece(piece, walks[Math.Max(0, outlines.FindLastIndex(outline => outline.Intersects(inside)))].Flags);
        }
        if (flags.Count == 0)
            throw new InvalidDataException("there is no room to walk");
        return new NavMesh([.. corners.Values], [.. edges], FindNeighbours(), [.. flags]);
    }

    private static Geometry Join(IEnumerable<Geometry> shapes) => UnaryUnionNG.Union(shapes.Append(Polygon.Empty), raster);

    private static IEnumerable<LineString> Squares(Envelope box, float span)
    {
        for (var x = Math.Floor(box.MinX) + span; x < box.MaxX; x += span)
            yield return new LineString([new Coordinate(x, box.MinY - 1), new Coordinate(x, box.MaxY + 1)]);
        for (var y = Math.Floor(box.MinY) + span; y < box.MaxY; y += span)
            yield return new LineString([new Coordinate(box.MinX - 1, y), new Coordinate(box.MaxX + 1, y)]);
    }

    private void AddPiece(Geometry piece, int pieceFlags)
    {
        foreach (var triangle in new ConstrainedDelaunayTriangulator(piece).GetTriangles())
        {
            var (a, b, c) = (CornerAt(triangle.GetCoordinate(0)), CornerAt(triangle.GetCoordinate(1)), CornerAt(triangle.GetCoordinate(2)));
            var isLeftTurn = NavMesh.Side(corners.GetAt(a).Value, corners.GetAt(b).Value, corners.GetAt(c).Value) > 0;
            edges.AddRange(isLeftTurn ? [a, b, c] : [a, c, b]);
            flags.Add(pieceFlags);
        }
    }

    private int CornerAt(Coordinate coordinate)
    {
        var place = new Vector2((float)coordinate.X, (float)coordinate.Y);
        // Path finding has its points in the order z, y, x.
        corners.TryAdd(place, new Vector3(place.Y, heightAt(place), place.X), out var index);
        return index;
    }

    private int[] FindNeighbours()
    {
        var byEnds = Enumerable.Range(0, edges.Count).ToDictionary(edge => (edges[edge], edges[NavMesh.Next(edge)]));
        return [.. Enumerable.Range(0, edges.Count).Select(edge => byEnds.GetValueOrDefault((edges[NavMesh.Next(edge)], edges[edge]), NavMesh.Nothing))];
    }
}
