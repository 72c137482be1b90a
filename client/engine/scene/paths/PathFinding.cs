/*
 * Answers questions about paths, rays and heights on one loaded mesh. Each query first gets the
 * ground for its mask, which is built once and kept until another mesh is loaded, then finds the
 * place of its point on it. Before a mesh is loaded, queries report failure, or a height of 0.
 * Path queries share their buffers, so they must not overlap.
 */
using System.Numerics;

namespace BrixEngine.Implement;

/// <summary>Path finding on a navigation mesh of one storey.</summary>
public sealed class PathFinding : IPathFinding
{
    /// <summary>A longer path is cut off; whoever has walked it can ask again.</summary>
    public const int MaxPoints = 512;

    /// <summary>How far beside the mesh a point may lie and still be on it: rays and paths end on its very edge.</summary>
    private const float Tolerance = 0.01f;

    /// <summary>How far from a point ground is looked for.</summary>
    private static readonly Vector3 extent = new(NavmeshDetour.DT_EXTEND);

    private readonly Dictionary<int, NavGround> grounds = [];
    private readonly List<Vector3> corners = [];
    /// <summary>
    /// Paths are handed out as views of this array, so the next successful search overwrites the
    /// last path.
    /// </summary>
    private readonly float[] straightPath = new float[3 * MaxPoints];
    private NavMesh? mesh;

    public void LoadNavData(ReadOnlySpan<byte> data)
    {
        // If the data is damaged this throws before anything changes, and the old mesh stays in
        // use with its grounds.
        mesh = NavMeshFile.Read(data);
        grounds.Clear();
    }

    public int FindNavPath(ReadOnlySpan<float> start, ReadOnlySpan<float> end, int mask, out ReadOnlySpan<float> path)
    {
        path = [];
        if (GroundFor(mask) is not { } ground)
            return DetourState.DT_ERR_NO_MESH;
        if (Near(ground, new Vector3(start)) is not { } from)
            return DetourState.DT_ERR_NO_NEAR_START;
        // The end is sought from the place of the start, and its height is not compared here as
        // Near does for the start.
        if (ground.NearestReachable(from, new Vector3(end), extent.X) is not { } to)
            return DetourState.DT_ERR_NO_NEAR_END;
        if (!ground.Search.Find(from, to, corners))
            return DetourState.DT_ERR_NO_PATH;

        // A path of 600 points yields its first 512, which is 1536 floats, and still counts as
        // success.
        var count = Math.Min(corners.Count, MaxPoints);
        for (var i = 0; i < count; i++)
            corners[i].CopyTo(straightPath, 3 * i);

        path = straightPath.AsSpan(0, 3 * count);
        return DetourState.DT_SUCCESS;
    }

    /// <summary>
    /// True means that the ray could start, not that it reached the end: compare hit with the end
    /// for that.
    /// </summary>
    public bool RayCast(ReadOnlySpan<float> start, ReadOnlySpan<float> end, int mask, Span<float> hit)
    {
        if (GroundFor(mask) is not { } ground || Near(ground, new Vector3(start)) is not { } from)
        {
            start.CopyTo(hit);
            return false;
        }

        ground.Walk(from, new Vector3(end)).CopyTo(hit);
        return true;
    }

    public bool IsWalkable(ReadOnlySpan<float> point, int mask) =>
        GroundFor(mask)?.Nearest(new Vector3(point), Tolerance) is { } place && MathF.Abs(place.Point.Y - point[1]) <= extent.Y;

    /// <summary>
    /// The height of the point itself is not checked, and 0 may also mean that there is no ground.
    /// </summary>
    public float GetPolyHeight(ReadOnlySpan<float> point, int mask) => GroundFor(mask)?.Nearest(new Vector3(point), Tolerance)?.Point.Y ?? 0;

    private static NavPlace? Near(NavGround ground, Vector3 point) =>
        ground.Nearest(point, extent.X) is { } place && MathF.Abs(place.Point.Y - point.Y) <= extent.Y ? place : null;

    private NavGround? GroundFor(int mask)
    {
        if (mesh is null)
            return null;

        // Done before the lookup, so that 0 and the full mask share one ground.
        mask = mask == 0 ? (int)SamplePolyFlags.SAMPLE_POLYFLAGS_ALL : mask;
        return grounds.TryGetValue(mask, out var ground) ? ground : grounds[mask] = new NavGround(mesh, mask);
    }
}
