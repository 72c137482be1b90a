using System.Numerics;

namespace Stage;

/// <summary>Hangs its object's body on another one, as a limb: it twists about one axis and swings away from it, within limits.</summary>
/// <remarks>Angles are degrees, and count from the pose of the first step. The twist is the turn of the other body as this one sees it.</remarks>
public sealed class Joint : Component
{
    public Body? Connected { get; set; }

    /// <summary>The point that both bodies share, in this object's space; the axes too.</summary>
    public Vector3 Anchor { get; set; }

    public Vector3 Axis { get; set; } = Vector3.UnitX;

    public Vector3 SwingAxis { get; set; } = Vector3.UnitY;

    public float LowTwist { get; set; } = -20;

    public float HighTwist { get; set; } = 70;

    /// <summary>How far it swings about the swing axis.</summary>
    public float Swing1 { get; set; } = 40;

    /// <summary>How far it swings about the third axis.</summary>
    public float Swing2 { get; set; } = 40;

    /// <summary>Whether the object is shown at its anchor even while a hard blow pulls the bodies apart.</summary>
    public bool IsProjected { get; set; }

    internal SimulatedJoint? Simulated { get; set; }

    internal override void Activated() => Simulation.Add(this);

    internal override void Deactivated() => Simulation.Remove(this);
}
