using Stage;

namespace BrixEngine.Implement;

/// <summary>A part of an entity that is to be followed, and that may be gone by then: its object lies in a pool, or is somebody else's.</summary>
/// <param name="Owner">Whose part it is; without one it is an object of its own.</param>
internal readonly record struct EntityPart(Entity? Owner, Transform? Part)
{
    /// <summary>The part while it is still there.</summary>
    public Transform? Present => Part && (Owner is null || (Owner.IsLoaded && IsBelow(Owner.Transform))) ? Part : null;

    private bool IsBelow(Transform? top)
    {
        var at = Part;
        while (at is not null && at != top)
            at = at.Parent;

        return at is not null;
    }
}
