using System.Numerics;
using Stage;

namespace Tests.Playing;

/// <summary>Where on the screen an object is seen.</summary>
internal static class ScenePlace
{
    /// <summary>The middle of what the object shows, in pixels from the lower left; null when no camera draws it.</summary>
    public static Vector2? OnScreen(SceneObject thing)
    {
        if (thing.Rect is { } rect && thing.GetInParents<Canvas>() is { Root.Camera: { } drawer })
            return Flat(drawer.WorldToScreen(rect.ToWorldPoint(new Vector3(rect.Rect.Center, 0))));

        var renderers = thing.GetAllInChildren<Renderer>();
        var middle = renderers.Count == 0 ? thing.Transform.Position : renderers.Select(r => r.Bounds).Aggregate((a, b) => a.Including(b)).Center;
        var camera = Camera.All.LastOrDefault(c => !c.Target && c.Sees(thing.Layer));
        return camera is null ? null : Flat(camera.WorldToScreen(middle));
    }

    private static Vector2 Flat(Vector3 screen) => new(screen.X, screen.Y);
}
