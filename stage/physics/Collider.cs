using System.Numerics;

namespace Stage;

/// <summary>A shape that rays and triggers find. It follows its object, whose layer decides who finds it.</summary>
public abstract class Collider : Component
{
    private Matrix4x4 worldToLocal;
    private Bounds bounds;
    private int seenVersion = -1;
    private bool isStale = true;

    /// <summary>The place in the list of all colliders.</summary>
    internal int Slot;

    /// <summary>Whether it only reports what moves into it; rays find it all the same.</summary>
    public bool IsTrigger { get; set; }

    /// <summary>The layers that a trigger notices, a bit each.</summary>
    public int TriggerMask { get; set; } = -1;

    /// <summary>The box around the shape in the world.</summary>
    public Bounds Bounds
    {
        get
        {
            Refresh();
            return bounds;
        }
    }

    /// <summary>Whether the shape has moved since it came to life.</summary>
    internal bool HasMoved { get; private set; }

    /// <summary>The frame in which it came to life.</summary>
    internal int AliveSince { get; private set; }

    /// <inheritdoc cref="LocalBounds"/>
    internal Bounds OwnBounds => LocalBounds;

    /// <summary>The box around the shape in the object's own space.</summary>
    private protected abstract Bounds LocalBounds { get; }

    /// <summary>Where a ray in the object's own space enters the shape. The direction may have any length; the distance counts in it.</summary>
    private protected abstract bool CastLocal(Vector3 origin, Vector3 direction, float max, out float distance, out Vector3 normal);

    /// <summary>The point of the shape in its own space that lies farthest in a direction.</summary>
    internal abstract Vector3 FarthestLocal(Vector3 direction);

    internal Vector3 Farthest(Vector3 direction)
    {
        var world = Transform.LocalToWorld;
        return Vector3.Transform(FarthestLocal(Vector3.TransformNormal(direction, Matrix4x4.Transpose(world))), world);
    }

    /// <summary>Looks at the shape itself; the caller has found that the ray meets the box around it.</summary>
    internal bool Cast(in Ray ray, float max, out RayHit hit)
    {
        hit = default;
        Refresh();
        var origin = Vector3.Transform(ray.Origin, worldToLocal);
        var direction = Vector3.TransformNormal(ray.Direction, worldToLocal);
        if (!CastLocal(origin, direction, max, out var distance, out var normal))
            return false;
        hit = new RayHit(this, distance, ray.At(distance), Vector3.Normalize(Vector3.TransformNormal(normal, Matrix4x4.Transpose(worldToLocal))));
        return true;
    }

    internal override void Activated()
    {
        (HasMoved, AliveSince) = (false, Time.FrameCount);
        seenVersion = -1;
        Transform.ColliderCount++;
        Physics.Add(this);
    }

    internal override void Deactivated()
    {
        Transform.ColliderCount--;
        Physics.Remove(this);
    }

    /// <summary>The shape has another size or place in its object.</summary>
    private protected void MarkChanged()
    {
        isStale = true;
        Physics.MarkChanged();
    }

    /// <summary>For shapes that change without telling: whether this one has since the last question.</summary>
    private protected virtual bool TakeNewShape() => false;

    /// <summary>Narrows the part of a ray that lies inside a box by one axis; false when nothing is left.</summary>
    private protected static bool Slab(float min, float max, float origin, float direction, ref float enter, ref float leave)
    {
        if (MathF.Abs(direction) < 1e-12f)
            return origin >= min && origin <= max;
        var (a, b) = ((min - origin) / direction, (max - origin) / direction);
        enter = MathF.Max(enter, MathF.Min(a, b));
        leave = MathF.Min(leave, MathF.Max(a, b));
        return enter <= leave;
    }

    private void Refresh()
    {
        isStale |= TakeNewShape();
        var version = Transform.Version;
        if (version == seenVersion && !isStale)
            return;
        HasMoved |= seenVersion >= 0 && version != seenVersion;
        (seenVersion, isStale) = (version, false);
        var world = Transform.LocalToWorld;
        var box = LocalBounds.Transformed(world);
        // A hair of room, so that rounding does not make a ray miss a flat box.
        var room = new Vector3(1e-4f) + Vector3.Abs(box.Center) * 1e-6f;
        bounds = new Bounds(box.Min - room, box.Max + room);
        if (!Matrix4x4.Invert(world, out worldToLocal))
            bounds = new Bounds(new Vector3(float.NaN), new Vector3(float.NaN));
    }
}
