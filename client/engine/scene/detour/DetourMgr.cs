using System.Numerics;

namespace BrixEngine.Implement;

/// <summary>The scene's one door to path finding: it passes every question on to the back end of the level.</summary>
public sealed class DetourMgr : BrixSceneComponent
{
    private DetourBase? mDetour;

    /// <summary>The back end; none until a level's path data has arrived, and after the level is left.</summary>
    public DetourBase? Detour => mDetour;

    /// <summary>Makes a navigation mesh the back end. Damaged data is reported under the file's name, and leaves none.</summary>
    public bool LoadNavMesh(byte[] data, string fileName = "navmesh") => Load(new NavmeshDetour(new PathFinding()), data, fileName);

    /// <summary>Makes a grid of tiles the back end. Tiles that are missing or damaged are blocked; without any there is no back end.</summary>
    public bool LoadAStar(List<AStarTile> data) => Load(new AStartDetour(), data, "the level's grid");

    /// <summary>Drops the back end: a level that is left answers no more.</summary>
    public void UnLoad()
    {
        mDetour?.UnLoad();
        mDetour = null;
    }

    public bool IsDetourAStar() => mDetour is AStartDetour;

    /// <inheritdoc cref="DetourBase.FindStraightPath"/>
    public int FindStraightPath(IDetourSender? sender, Vector3 start, Vector3 end, out List<Vector3>? nodeList, float[]? extents = null)
    {
        nodeList = null;
        return mDetour?.FindStraightPath(sender, start, end, out nodeList, extents) ?? DetourState.DT_ERR_NO_MESH;
    }

    /// <inheritdoc cref="DetourBase.Raycast"/>
    public int Raycast(IDetourSender? sender, Vector3 start, Vector3 end, out Vector3 hitpoint)
    {
        hitpoint = Vector3.Zero;
        return mDetour?.Raycast(sender, start, end, out hitpoint) ?? DetourState.DT_ERR_NO_MESH;
    }

    public float GetHeight(IDetourSender? sender, Vector3 point) => mDetour?.GetHeight(sender, point) ?? 0;

    public bool IsPositionWalkable(IDetourSender? sender, Vector3 point) => mDetour?.IsPositionWalkable(sender, point) ?? false;

    /// <inheritdoc cref="DetourBase.FixStartPoint"/>
    public Vector3 FixStartPoint(Vector3 startPoint) => mDetour?.FixStartPoint(startPoint) ?? startPoint;

    private bool Load(DetourBase detour, object data, string fileName)
    {
        UnLoad();
        try
        {
            detour.Load(data);
        }
        catch (InvalidDataException damage)
        {
            Logger.GetFile(LogFile.Global).LogError($"{fileName} is damaged: {damage.Message}");
            return false;
        }

        mDetour = detour;
        (Owner as BrixGameScene)?.PlaceObstacles();
        return true;
    }
}
