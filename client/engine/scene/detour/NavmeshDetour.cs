/*
 * Passes path, ray, height and walkability questions to a navigation mesh library, turning each
 * position into its axis order and each answer back. The queries share two scratch buffers, so
 * calls on one instance must not overlap.
 */
using System.Numerics;

namespace BrixEngine.Implement;

/// <summary>The back end of levels that come with a navigation mesh. It knows no obstacles but those that the mesh was built with.</summary>
public sealed class NavmeshDetour(IPathFinding library) : DetourBase
{
    private readonly float[] buffer = new float[3];
    private readonly float[] buffer2 = new float[3];

    /// <summary>How far from a point ground is looked for, in the library's order.</summary>
    public static ReadOnlySpan<float> DT_EXTEND => [2, 4, 2];

    /// <summary>
    /// X and Z change places: (1, 2, 3) is written as 3, 2, 1. Vector3DetourToEngine swaps them
    /// back.
    /// </summary>
    public static void Vector3EngineToDetour(Span<float> vec, Vector3 point) => (vec[0], vec[1], vec[2]) = (point.Z, point.Y, point.X);

    public static Vector3 Vector3DetourToEngine(ReadOnlySpan<float> vec) => new(vec[2], vec[1], vec[0]);

    public override void Load(object data) => library.LoadNavData((byte[])data);

    public override int FindStraightPath(IDetourSender? sender, Vector3 start, Vector3 end, out List<Vector3>? nodeList, float[]? extents)
    {
        Vector3EngineToDetour(buffer, start);
        Vector3EngineToDetour(buffer2, end);
        var state = library.FindNavPath(buffer, buffer2, MaskOf(sender), out var path);
        nodeList = new List<Vector3>(path.Length / 3);
        // The path is a flat run of coordinates, three to a corner: 9 floats give 3 corners, and a
        // remainder below three is dropped.
        for (; path.Length >= 3; path = path[3..])
            nodeList.Add(Vector3DetourToEngine(path));

        // Success without a single corner becomes DT_ERR_NO_PATH; other states pass unchanged.
        return state == DetourState.DT_SUCCESS && nodeList.Count == 0 ? DetourState.DT_ERR_NO_PATH : state;
    }

    public override int Raycast(IDetourSender? sender, Vector3 start, Vector3 end, out Vector3 hitpoint)
    {
        Vector3EngineToDetour(buffer, start);
        Vector3EngineToDetour(buffer2, end);
        // The result overwrites the start in the same buffer, so the start cannot be read from it
        // afterwards.
        var isOnGround = library.RayCast(buffer, buffer2, MaskOf(sender), buffer);
        hitpoint = Vector3DetourToEngine(buffer);
        return isOnGround ? DetourState.DT_SUCCESS : DetourState.DT_ERR_NO_NEAR_START;
    }

    public override float GetHeight(IDetourSender? sender, Vector3 point)
    {
        Vector3EngineToDetour(buffer, point);
        return library.GetPolyHeight(buffer, MaskOf(sender));
    }

    public override bool IsPositionWalkable(IDetourSender? sender, Vector3 point)
    {
        Vector3EngineToDetour(buffer, point);
        return library.IsWalkable(buffer, MaskOf(sender));
    }

    /// <summary>
    /// Without a sender the mask is 0.
    /// </summary>
    private static int MaskOf(IDetourSender? sender) => sender?.GetMotionAilityFlags() ?? 0;
}
