using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>One part of a ragdoll. Limits are degrees, axes are the world's.</summary>
public sealed class BoneInfo
{
    public readonly List<BoneInfo> children = [];
    public string name = "";
    public Transform? anchor;
    public Joint? joint;
    public BoneInfo? parent;
    public float minLimit, maxLimit, swingLimit;

    /// <summary>The axes of the twist and of the swing.</summary>
    public Vector3 axis, normalAxis;

    /// <summary>A capsule's radius as a share of its length.</summary>
    public float radiusScale;

    /// <summary>A capsule, or none where the part's shape is made apart.</summary>
    public Type? colliderType;

    /// <summary>The part's share of the whole mass.</summary>
    public float density;

    /// <summary>The mass of the part with all that hangs on it.</summary>
    public float summedMass;
}
