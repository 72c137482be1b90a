using System.Numerics;

namespace BrixEngine.Implement;

/// <summary>A back end of path finding. By itself it knows no ground and gives neutral answers.</summary>
public class DetourBase
{
    private const float ProbeLength = 10;

    /// <exception cref="InvalidDataException">The data is damaged.</exception>
    public virtual void Load(object data)
    {
    }

    public virtual void UnLoad()
    {
    }

    /// <summary>Finds the corners of a way, with its start and its end.</summary>
    /// <returns>A <see cref="DetourState"/>.</returns>
    public virtual int FindStraightPath(IDetourSender? sender, Vector3 start, Vector3 end, out List<Vector3>? nodeList, float[]? extents)
    {
        nodeList = null;
        return DetourState.DT_SUCCESS;
    }

    /// <summary>Finds how far one gets on the straight line from the start to the end.</summary>
    /// <returns>A <see cref="DetourState"/>.</returns>
    public virtual int Raycast(IDetourSender? sender, Vector3 start, Vector3 end, out Vector3 hitpoint)
    {
        hitpoint = Vector3.Zero;
        return DetourState.DT_SUCCESS;
    }

    public virtual float GetHeight(IDetourSender? sender, Vector3 point) => 0;

    public virtual bool IsPositionWalkable(IDetourSender? sender, Vector3 point) => false;

    public virtual void RemoveObstacle(Vector3 obstaclePosition, float width, float length)
    {
    }

    public virtual void AddObstacle(Vector3 obstaclePosition, float width, float length)
    {
    }

    /// <summary>A place near the given one from which a walk can start.</summary>
    public virtual Vector3 FixStartPoint(Vector3 startPoint) => startPoint;

    /// <summary>How far one gets in a direction, looking ten times its length ahead; 0 when the ray fails.</summary>
    public float RaycastDistance(IDetourSender? sender, Vector3 start, Vector3 dir) =>
        Raycast(sender, start, start + dir * ProbeLength, out var hit) is 0 or 1 ? Vector3.Distance(start, hit) : 0;
}
