/*
 * Keeps the pairs of trigger and collider that touch, and tells listeners on both objects when a
 * pair forms or parts. Physics.Step calls Update after the simulation has moved things. Update
 * first ends the old pairs, then looks for new ones among the colliders. Touch compares shapes in
 * world space through Placed, which hands the questions of the narrow phase on to the collider.
 */
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Stage;

/// <summary>Remembers which colliders are inside which triggers and tells both sides of every change.</summary>
internal static class Triggers
{
    private static readonly HashSet<(Collider Trigger, Collider Other)> inside = [];
    private static readonly List<(Collider Trigger, Collider Other)> left = [];

    public static void Update(List<Collider> colliders)
    {
        left.Clear();
        // Only collected here, so that no listener runs during the walk over the set. Layer and
        // mask are not asked again: a pair lasts until it parts or one side is inactive.
        foreach (var pair in inside)
            if (!pair.Trigger.IsActive || !pair.Other.IsActive || !Touch(pair.Trigger, pair.Other))
                left.Add(pair);
        foreach (var pair in left)
        {
            inside.Remove(pair);
            Tell(pair.Trigger, pair.Other, entered: false);
            Tell(pair.Other, pair.Trigger, entered: false);
        }

        // By index: a listener may add and remove colliders.
        for (var i = 0; i < colliders.Count; i++)
        {
            var trigger = colliders[i];
            if (!trigger.IsTrigger)
                continue;
            var box = trigger.Bounds;
            for (var j = 0; j < colliders.Count; j++)
            {
                var other = colliders[j];
                // Cheap tests come first. Adding must stay last: it records the pair, and its
                // false for a known pair keeps the entry from being told twice.
                if (other.IsTrigger || !box.Overlaps(other.Bounds) || !CanEnter(trigger, other) || !Touch(trigger, other) || !inside.Add((trigger, other)))
                    continue;
                Tell(trigger, other, entered: true);
                Tell(other, trigger, entered: true);
            }
        }
    }

    /// <summary>
    /// Forgets the pairs without telling of an exit; those that still touch may enter again at the
    /// next update.
    /// </summary>
    public static void Clear() => inside.Clear();

    /// <summary>What has always stood there does not enter. Nor does the land: a mesh counts as its hull, which fills every valley.</summary>
    private static bool CanEnter(Collider trigger, Collider other) =>
        (trigger.TriggerMask >> other.SceneObject.Layer & 1) != 0
        && (other.HasMoved || (other is not MeshCollider && (trigger.HasMoved || other.AliveSince > trigger.AliveSince)));

    /// <summary>
    /// Both shapes already answer in world space, hence no rotation or offset between them.
    /// </summary>
    private static bool Touch(Collider a, Collider b) =>
        a.Bounds.Overlaps(b.Bounds) && NarrowPhase.Overlap(new Placed(a), new Placed(b), JQuaternion.Identity, JVector.Zero);

    private static void Tell(Collider collider, Collider other, bool entered)
    {
        var components = collider.SceneObject.Components;
        // The count is read anew each time, as a listener may change the components.
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not ITriggerListener listener || !components[i].IsActive)
                continue;
            try
            {
                if (entered)
                    listener.OnTriggerEnter(other);
                else
                    listener.OnTriggerExit(other);
            }
            catch (Exception e)
            {
                // A listener that throws is reported, and the others still hear of the change.
                Guard.Report(components[i], e);
            }
        }
    }

    /// <summary>A collider in the world. A mesh counts as its convex hull.</summary>
    private readonly struct Placed(Collider collider) : ISupportMappable
    {
        public void SupportMap(in JVector direction, out JVector result) => result = collider.Farthest(direction);

        public void GetCenter(out JVector point) => point = collider.Bounds.Center;
    }
}
