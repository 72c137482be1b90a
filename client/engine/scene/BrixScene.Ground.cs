using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

// Rays against the ground that one walks on. One that misses changes nothing.
public abstract partial class BrixScene
{
    protected const int mRayDistance = 4096;

    /// <summary>A height of the path data that is not above this stands for none.</summary>
    private const float LowestHeight = 0.0001f;

    /// <summary>Where the ray first meets the ground.</summary>
    public static bool GetIntersectTerrainPos(Ray ray, ref Vector3 pos, ref Vector3 normal, int rayDistance)
    {
        if (!Physics.Cast(ray, out var hit, rayDistance, 1 << LayerDef.Walk_Surface))
            return false;

        (pos, normal) = (hit.Point, hit.Normal);
        return true;
    }

    public static bool GetIntersectTerrainPos(Camera camera, Vector3 screenPos, ref Vector3 pos, ref Vector3 normal, int rayDistance) =>
        GetIntersectTerrainPos(camera.ScreenRay(screenPos.AsVector2()), ref pos, ref normal, rayDistance);

    public bool getIntersectTerrainPos(Ray ray, ref Vector3 pos, ref Vector3 normal) => GetIntersectTerrainPos(ray, ref pos, ref normal, mRayDistance);

    /// <summary>Puts the position at the height that the path data has for it.</summary>
    public bool getIntersectTerrainPos(IDetourSender? sender, ref Vector3 pos)
    {
        var height = Paths.GetHeight(sender, pos);
        if (height <= LowestHeight)
            return false;

        pos.Y = height;
        return true;
    }

    /// <summary>What the level's ground hangs under.</summary>
    public SceneObject? GetTerrainGroup() => Terrain;
}
