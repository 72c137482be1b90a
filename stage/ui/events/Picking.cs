/*
 * Sends a ray from a screen point through the canvases whose camera is active and has no target,
 * and keeps the topmost hit. Search walks a canvas's nodes in order and calls itself for inner
 * canvases; the best rank and its hit are handed along by reference, so that hits compare across
 * canvases. A cheap box test comes before the exact one in TryHit and the graphic's own IsHit.
 */
using System.Numerics;

namespace Stage;

/// <summary>Finds the graphic that a touch means: the last one drawn at that place that takes touches.</summary>
internal static class Picking
{
    public static bool Find(Vector2 screen, out PointerHit hit)
    {
        hit = default;
        var best = Rank.Lowest;
        foreach (var root in Canvases.All)
            if (root.Camera is { IsActive: true, Target: null } camera && root.ScaleFactor != 0)
                Search(root, camera, camera.ScreenRay(screen), ref best, ref hit);
        return hit.Graphic is not null;
    }

    private static void Search(Canvas canvas, Camera camera, in Ray ray, ref Rank best, ref PointerHit hit)
    {
        canvas.RefreshTree();
        // A canvas scaled to nothing has no inverse; it is left out together with its inner
        // canvases.
        if (!Matrix4x4.Invert(canvas.Transform.LocalToWorld, out var toCanvas) || !ray.TryMeetPlane(toCanvas, out var point))
            return;

        var tree = canvas.Tree;
        // The distance is negated so that nearer ranks higher: 10 becomes -10, which is above -20.
        var rank = new Rank(camera.Order, canvas.DrawnLayer, canvas.DrawnOrder, -canvas.Root.PlaneDistance);
        // Holds for this canvas's own graphics only; inner canvases are searched even when it is
        // false.
        var takesTouches = camera.Sees(canvas.SceneObject.Layer) && canvas.Get<Raycaster>() is { IsActive: true };
        var (sheet, inSheet, isCut) = (-1, default(Vector2), false);
        foreach (ref var node in tree.Nodes)
        {
            // The clip test and the point are worked out once for a run of nodes on the same
            // sheet.
            if (node.Sheet != sheet)
            {
                sheet = node.Sheet;
                ref var at = ref tree.Sheets[sheet];
                isCut = at.Clip >= 0 && !tree.Clips[at.Clip].Area.Contains(point);
                if (!isCut && Matrix4x4.Invert(at.ToCanvas, out var toSheet))
                    inSheet = Vector2.Transform(point, toSheet);
            }
            // Comes before the inner canvases, so a clipped sheet hides those too.
            if (isCut)
                continue;
            if (node.Inner is { } inner)
            {
                Search(inner, camera, ray, ref best, ref hit);
                continue;
            }
            // An equal rank is not below, so a later node replaces an earlier hit of the same
            // canvas.
            if (!takesTouches || !node.Context.TakesTouches || !node.Area.Contains(inSheet) || !node.Graphic!.TakesTouches || rank.IsBelow(best))
                continue;
            if (TryHit(node, tree.Sheets[sheet], ray, toCanvas, out var local) && node.Graphic.IsHit(local))
                (best, hit) = (rank, new PointerHit(node.Graphic, canvas, camera, local));
        }
    }

    /// <summary>The box around the graphic was hit; this asks the rectangle itself, which may be turned.</summary>
    private static bool TryHit(in CanvasNode node, in CanvasSheet sheet, in Ray ray, in Matrix4x4 toCanvas, out Vector2 local)
    {
        local = default;
        // Row vectors multiply from the left, so toCanvas * toLocal takes the ray from the world
        // to the canvas and then to the graphic.
        return Matrix4x4.Invert(node.Place * sheet.ToCanvas, out var toLocal)
            && ray.TryMeetPlane(toCanvas * toLocal, out local)
            && node.Graphic!.Rect.Rect.Contains(local);
    }

    /// <summary>A canvas's place in the order of drawing; what has equal ranks is searched in that order.</summary>
    private readonly record struct Rank(float Camera, int Layer, int Order, float Nearness)
    {
        public static readonly Rank Lowest = new(float.MinValue, int.MinValue, int.MinValue, float.MinValue);

        public bool IsBelow(in Rank other)
        {
            // The first difference decides: a higher camera order wins whatever the layers are.
            if (Camera != other.Camera)
                return Camera < other.Camera;
            if (Layer != other.Layer)
                return Layer < other.Layer;
            return Order != other.Order ? Order < other.Order : Nearness < other.Nearness;
        }
    }
}
