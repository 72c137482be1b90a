using System.Numerics;

namespace Stage;

/// <summary>Finds rectangles on the screen and in each other.</summary>
public static class RectTools
{
    /// <summary>The point of the rectangle's plane, in its own space, that a camera shows at a place of the screen (pixels from the lower left).</summary>
    /// <param name="camera">The camera of the canvas unless given.</param>
    public static bool TryScreenToLocal(this RectTransform rect, Vector2 screen, Camera? camera, out Vector2 local)
    {
        local = default;
        camera ??= rect.SceneObject.GetInParents<Canvas>(includeInactive: true)?.Camera;
        return camera && Matrix4x4.Invert(rect.LocalToWorld, out var toLocal) && camera!.ScreenRay(screen).TryMeetPlane(toLocal, out local);
    }

    /// <summary>The box around a rectangle and everything active below it, in the space of another object.</summary>
    public static Bounds BoundsIn(this RectTransform rect, Transform space)
    {
        Bounds? box = null;
        Include(rect, space.WorldToLocal, ref box);
        return box ?? default;
    }

    private static void Include(RectTransform rect, in Matrix4x4 toSpace, ref Bounds? box)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.WorldCorners(corners);
        foreach (var corner in corners)
        {
            var point = Vector3.Transform(corner, toSpace);
            box = box?.Including(point) ?? new Bounds(point, point);
        }
        foreach (var child in rect)
            if (child is RectTransform { SceneObject.ActiveSelf: true } below)
                Include(below, toSpace, ref box);
    }
}
