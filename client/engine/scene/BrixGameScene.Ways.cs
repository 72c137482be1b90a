using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

// The ground, the ways over it and what stands in them.
public sealed partial class BrixGameScene
{
    /// <summary>How far above a position the ground is looked for.</summary>
    private const float SnapHeight = 2000;
    private const float HeightReach = 100;
    private const float ProbeLength = 5;
    private const float NearEnough = 2;

    private static readonly Vector3[] dirs =
    [
        .. Enumerable.Range(0, 24).Select(i => float.DegreesToRadians(i * 15)).Select(angle => new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle)) * ProbeLength),
    ];

    private readonly Dictionary<Vector3, SceneDynamicObstacleData> m_dynamicObstacleDict = [];

    public Vector3 GetBornPoint(int ind)
    {
        if (!Terrain || Terrain!.Get<SceneConfig>() is not { } config)
            return Vector3.Zero;

        CheckPositonByRayCast(ref config.BornPoint);
        return config.BornPoint;
    }

    public float GetHeight(float x, float z, float refY)
    {
        var (point, normal) = (new Vector3(x, refY + HeightReach, z), Vector3.Zero);
        return CheckPositonByRayCastCustom(ref point, ref normal) ? point.Y : refY;
    }

    public bool CheckPositonByRayCast(ref Vector3 pos)
    {
        var normal = Vector3.Zero;
        return CheckPositonByRayCast(ref pos, ref normal);
    }

    public bool CheckPositonByRayCast(ref Vector3 pos, ref Vector3 normal) =>
        getIntersectTerrainPos(new Ray(pos + Vector3.UnitY * SnapHeight, -Vector3.UnitY), ref pos, ref normal);

    /// <summary>Moves the position down onto the ground; ground above it does not count.</summary>
    public bool CheckPositonByRayCastCustom(ref Vector3 pos, ref Vector3 normal) => getIntersectTerrainPos(new Ray(pos, -Vector3.UnitY), ref pos, ref normal);

    public bool GetIntersectTerrainPos(Vector3 screenPos, ref Vector3 terrainPos)
    {
        var normal = Vector3.Zero;
        return GetIntersectTerrainPos(Camera.Camera, screenPos, ref terrainPos, ref normal, mRayDistance);
    }

    public int GetRaycast(IDetourSender? actor, Vector3 start, Vector3 end, ref Vector3 cast) => Paths.Raycast(actor, start, end, out cast);

    public bool IsPositionWalkable(IDetourSender? sender, Vector3 point) => Paths.IsPositionWalkable(sender, point);

    public float GetHeightByNavmesh(IDetourSender? sender, Vector3 pos) => Paths.GetHeight(sender, pos);

    public Vector3 FixStartPoint(Vector3 startPoint) => Paths.FixStartPoint(startPoint);

    public bool IsDetourAStar() => Paths.IsDetourAStar();

    public int GetPath(IDetourSender? actor, Vector3 start, Vector3 end, ref List<Vector3>? path) => Paths.FindStraightPath(actor, start, end, out path);

    public int GetPath(Vector3 start, Vector3 end, ref List<Vector3>? path, IDetourSender? act, float dis)
    {
        if (!CheckPositonByRayCast(ref end))
            getNearestPoint(end with { Y = start.Y }, ref end, act);

        var code = GetPath(act, start, end, ref path);
        if (code == DetourState.DT_SUCCESS && path is [.., var last])
            Shorten(path, start, dis - Vector3.Distance(end, last));

        return code;
    }

    /// <summary>Walkable ground near a place that has none, found by rays towards it from all around. Without any, the place itself.</summary>
    public void getNearestPoint(Vector3 end, ref Vector3 pos, IDetourSender? actor)
    {
        var least = float.MaxValue;
        pos = end;
        for (var i = 0; i < dirs.Length && least > NearEnough; i++)
        {
            if (Paths.Raycast(actor as BrixActorEntity, end - dirs[i], end, out var cast) == DetourState.DT_SUCCESS && Vector3.Distance(end, cast) < least)
                (pos, least) = (cast, Vector3.Distance(end, cast));
        }
    }

    public void AddObstacle(Vector3 obstaclePosition, float obstacleWidth, float obstacleLenght)
    {
        RemoveObstacle(obstaclePosition);
        m_dynamicObstacleDict[obstaclePosition] = new(obstaclePosition, obstacleWidth, obstacleLenght);
        PlaceObstacles();
    }

    public void AddObstacle(Vector3 obstaclePosition, float obstacleRadius) => AddObstacle(obstaclePosition, 2 * obstacleRadius, 2 * obstacleRadius);

    public void RemoveObstacle(Vector3 obstaclePosition)
    {
        // Taken out twice, or out of another level, it would free ground that others cover.
        if (m_dynamicObstacleDict.Remove(obstaclePosition, out var obstacle))
            obstacle.PlacedIn?.RemoveObstacle(obstaclePosition, obstacle.ObstacleWidth, obstacle.ObstacleLength);
    }

    /// <summary>Puts those in the way that have waited for the level's path data.</summary>
    internal void PlaceObstacles()
    {
        foreach (var obstacle in m_dynamicObstacleDict.Values.Where(static obstacle => obstacle.PlacedIn is null))
        {
            obstacle.PlacedIn = Paths.Detour;
            Paths.Detour?.AddObstacle(obstacle.ObstacleCenterPosition, obstacle.ObstacleWidth, obstacle.ObstacleLength);
        }
    }

    /// <summary>Takes a length off the end of a path; what is longer than the path comes off the way from the start to it.</summary>
    private static void Shorten(List<Vector3> path, Vector3 start, float remaining)
    {
        if (remaining <= float.Epsilon)
            return;

        var given = path[^1];
        while (path.Count > 1)
        {
            var segment = path[^1] - path[^2];
            if (segment.Length() > remaining)
            {
                path[^1] -= segment.Unit() * remaining;
                return;
            }

            given = path[^1];
            path.RemoveAt(path.Count - 1);
            remaining -= segment.Length();
        }

        if (remaining <= float.Epsilon)
            return;

        path.Clear();
        if (Vector3.Distance(start, given) > remaining)
            path.Add(given - (given - start).Unit() * remaining);
    }
}
