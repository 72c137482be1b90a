namespace BrixEngine;

/// <summary>When the clips of an entity move its bones.</summary>
public enum AnimationCullingType
{
    AlwaysAnimate = 0,

    /// <summary>Only while a camera sees it.</summary>
    BasedOnRenderers = 1,
}
