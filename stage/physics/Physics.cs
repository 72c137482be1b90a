using System.Numerics;

namespace Stage;

/// <summary>Finds colliders by rays and boxes, and reports what moves into triggers.</summary>
/// <remarks>Masks have one bit a layer. Rays that start inside a solid collider do not hit it.</remarks>
public static class Physics
{
    private static readonly List<Collider> colliders = [];
    // A ray goes through the boxes around all colliders, and looks closely at few.
    private static readonly BoxList boxes = new();
    private static readonly List<SceneObject> moved = [];
    private static bool isStale;
    private static readonly Comparison<RayHit> byDistance = static (a, b) => a.Distance.CompareTo(b.Distance);

    /// <summary>Grows whenever a collider comes, goes or gets another shape.</summary>
    internal static int ShapeChanges { get; private set; }

    /// <summary>Finds the nearest collider on the ray.</summary>
    public static bool Cast(Ray ray, out RayHit hit, float distance = float.PositiveInfinity, int mask = -1)
    {
        hit = default;
        Refresh();
        var inverse = RayBox.Invert(ray.Direction);
        for (var i = -1; (i = boxes.Next(i + 1, ray.Origin, inverse, distance)) >= 0;)
        {
            if (!IsOn(colliders[i], mask) || !colliders[i].Cast(ray, distance, out var found))
                continue;
            hit = found;
            distance = found.Distance;
        }
        return hit.Collider is not null;
    }

    /// <summary>Finds the first collider between two points.</summary>
    public static bool CastLine(Vector3 from, Vector3 to, out RayHit hit, int mask = -1)
    {
        var way = to - from;
        var length = way.Length();
        if (length > 0)
            return Cast(new Ray(from, way / length), out hit, length, mask);
        hit = default;
        return false;
    }

    /// <summary>Collects all colliders on the ray, nearest first.</summary>
    public static void CastAll(Ray ray, List<RayHit> hits, float distance = float.PositiveInfinity, int mask = -1)
    {
        hits.Clear();
        Refresh();
        var inverse = RayBox.Invert(ray.Direction);
        for (var i = -1; (i = boxes.Next(i + 1, ray.Origin, inverse, distance)) >= 0;)
            if (IsOn(colliders[i], mask) && colliders[i].Cast(ray, distance, out var found))
                hits.Add(found);
        hits.Sort(byDistance);
    }

    /// <summary>All colliders on the ray, nearest first.</summary>
    public static RayHit[] CastAll(Ray ray, float distance = float.PositiveInfinity, int mask = -1)
    {
        var hits = new List<RayHit>();
        CastAll(ray, hits, distance, mask);
        return [.. hits];
    }

    /// <summary>Collects the colliders whose boxes touch a box.</summary>
    public static void FindInside(Bounds box, List<Collider> found, int mask = -1)
    {
        found.Clear();
        for (var i = 0; i < colliders.Count; i++)
            if (IsOn(colliders[i], mask) && colliders[i].Bounds.Overlaps(box))
                found.Add(colliders[i]);
    }

    internal static void Add(Collider collider)
    {
        collider.Slot = colliders.Count;
        colliders.Add(collider);
        MarkChanged();
    }

    internal static void Remove(Collider collider)
    {
        var last = colliders[^1];
        colliders[collider.Slot] = last;
        last.Slot = collider.Slot;
        colliders.RemoveAt(colliders.Count - 1);
        MarkChanged();
    }

    internal static void MarkChanged() => (isStale, ShapeChanges) = (true, ShapeChanges + 1);

    internal static void Step(float delta)
    {
        Simulation.Step(delta);
        Triggers.Update(colliders);
    }

    /// <summary>An object with colliders has another place in the world.</summary>
    internal static void MarkMoved(SceneObject thing)
    {
        // While nobody asks, the list would grow without end.
        isStale |= moved.Count >= colliders.Count;
        if (isStale)
            moved.Clear();
        else
            moved.Add(thing);
    }

    /// <summary>Brings the boxes up to date: of what has moved since the last question, or all when colliders have come or gone.</summary>
    private static void Refresh()
    {
        if (isStale)
        {
            isStale = false;
            boxes.Resize(colliders.Count);
            for (var i = 0; i < colliders.Count; i++)
                boxes.Set(i, colliders[i].Bounds);
        }
        foreach (var thing in moved)
            foreach (var component in thing.ComponentList)
                if (component is Collider { IsActive: true } collider)
                    boxes.Set(collider.Slot, collider.Bounds);
        moved.Clear();
    }

    private static bool IsOn(Collider collider, int mask) => (mask >> collider.SceneObject.Layer & 1) != 0;
}
