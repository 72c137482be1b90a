using System.Globalization;
using System.Numerics;
using Stage;

namespace Tests.Playing;

/// <summary>Where on the screen an object is seen.</summary>
internal static class ScenePlace
{
    private static readonly int closedScreens = LayerDef.Number("NoDrawUI");

    /// <summary>An active object, unless it belongs to a closed screen: such a one waits on a layer that nobody sees.</summary>
    /// <param name="path">With "#2" behind a name, the second active one of that name.</param>
    public static SceneObject? Find(string path)
    {
        var thing = path.Contains('#') ? FindNumbered(path) : SceneObject.Find(path);
        return thing is null || IsOnClosedScreen(thing) ? null : thing;
    }

    public static bool IsOnClosedScreen(SceneObject thing)
    {
        for (var at = thing; at is not null; at = at.Parent)
        {
            if (at.Layer == closedScreens && at.Get<Canvas>() is not null)
                return true;
        }

        return false;
    }

    /// <summary>A word of a line as a place in window pixels from the upper left.</summary>
    public static Vector2 Of(PlayLine line, int index)
    {
        var word = line.Words[index];
        if (word.Split(',') is [var x, var y]
            && float.TryParse(x, NumberStyles.Float, CultureInfo.InvariantCulture, out var left)
            && float.TryParse(y, NumberStyles.Float, CultureInfo.InvariantCulture, out var top))
        {
            var window = Screen.Size;
            return left >= 0 && top >= 0 && left < window.X && top < window.Y
                ? new Vector2(left, top)
                : throw line.Fault($"{word} lies outside the window, which is {window.X} × {window.Y}");
        }

        var thing = Find(word) ?? throw line.Fault($"no active object is called {word}");
        return InWindow(thing) ?? throw line.Fault($"{word} is not seen in the window");
    }

    /// <summary>The middle of what the object shows, in window pixels from the upper left; null when that is not in the window.</summary>
    public static Vector2? InWindow(SceneObject thing)
    {
        var size = Screen.Size;
        return OnScreen(thing) is { X: >= 0, Y: >= 0 } place && place.X <= size.X && place.Y <= size.Y ? new Vector2(place.X, size.Y - place.Y) : null;
    }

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

    private static SceneObject? FindNumbered(string path)
    {
        var names = path.Split('/');
        var thing = SceneObject.Find(names[0]);
        foreach (var step in names[1..])
        {
            var (name, number) = step.Split('#') is [var plain, var digits] ? (plain, int.Parse(digits, CultureInfo.InvariantCulture)) : (step, 1);
            thing = thing is null ? null : Children(thing, name).ElementAtOrDefault(number - 1);
        }
        return thing;
    }

    private static IEnumerable<SceneObject> Children(SceneObject parent, string name)
    {
        foreach (var child in parent.Transform)
        {
            if (child.SceneObject.ActiveSelf && child.SceneObject.Name == name)
                yield return child.SceneObject;
        }
    }

    private static Vector2 Flat(Vector3 screen) => new(screen.X, screen.Y);
}
