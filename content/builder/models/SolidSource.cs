using System.Numerics;
using Stage;

namespace Builder.Models;

/// <summary>A coloured solid on a bone.</summary>
internal sealed record SolidSource
{
    public required BoneSource Bone { get; init; }

    public required SourceLine Line { get; init; }

    /// <summary>The shape around its own middle.</summary>
    public Surface Surface { get; set; } = new();

    public Vector3 Position { get; set; }

    public Vector3 Euler { get; set; }

    /// <summary>How wide the top is, as a share of the bottom.</summary>
    public float Taper { get; set; } = 1;

    public Color Bottom { get; set; } = Color.White;

    public Color Top { get; set; } = Color.White;

    /// <summary>How much of the soft shadows around falls on it, from 0 to 1.</summary>
    public float Shade { get; set; } = 1;

    /// <summary>Whether the same solid stands on the other side of the bone too.</summary>
    public bool IsDouble { get; set; }

    /// <summary>Whether a texture lies on it, once on each side.</summary>
    public bool IsMapped { get; set; }

    /// <summary>Bones that take over the solid from their joints on, each within a width.</summary>
    public List<(string Bone, float Width)> Joints { get; init; } = [];
}
