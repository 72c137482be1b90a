using Stage;

namespace BrixGame;

/// <summary>The parts of a scene that are hidden or made transparent as a whole: the children of one object.</summary>
internal static class LodRoots
{
    /// <summary>The part that something belongs to; none outside the roots. Without roots it is the topmost ancestor.</summary>
    public static Transform? GetLODRootParent(Transform? transform, Transform? roots)
    {
        while (transform is not null && transform.Parent != roots)
            transform = transform.Parent;

        return transform;
    }
}
