/*
 * Collects meshes through Add and offers them to a camera's queue in Draw, which leaves the list
 * as it is, so several cameras can show the same entries until Clear empties it.
 */
using System.Numerics;

namespace Stage;

/// <summary>The meshes that are drawn in this frame without an object of their own.</summary>
internal static class PassingMeshes
{
    private static readonly List<(DrawItem Item, int Layer)> all = [];

    public static void Add(Mesh mesh, in Matrix4x4 place, Material material, int layer) =>
        all.Add((new DrawItem { Mesh = mesh, World = place, Material = material, Queue = material.Queue }, layer));

    public static void Draw(DrawQueue queue, Camera camera)
    {
        // Depth is the distance along this camera's view direction, so it goes into a copy of the
        // item.
        foreach (var (item, layer) in all)
            if (camera.Sees(layer) && item.Mesh && item.Material)
                queue.Add(item with { Depth = Vector3.Dot(item.World.Translation - camera.Transform.Position, camera.Transform.Forward) });
    }

    public static void Clear() => all.Clear();
}
