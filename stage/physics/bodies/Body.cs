using System.Numerics;

namespace Stage;

/// <summary>Lets its object fall, slide and be pushed. Its shape is that of the colliders on the object and below it, down to the next body.</summary>
/// <remarks>Colliders without a body are the ground. Moving the object by hand puts the body there.</remarks>
public sealed class Body : Component
{
    public float Mass { get; set; } = 1;

    public bool UsesGravity { get; set; } = true;

    /// <summary>A frozen body stays where its object is, whatever pushes it.</summary>
    public bool IsFrozen { get; set; }

    public bool DetectsCollisions { get; set; } = true;

    /// <summary>Whether it has come to rest; a push or a touch wakes it.</summary>
    public bool IsAsleep => Simulated?.IsAsleep ?? WantsSleep ?? false;

    /// <summary>What the simulation has of it, from its first step on.</summary>
    internal SimulatedBody? Simulated { get; set; }

    /// <summary>The pushes since the last step.</summary>
    internal Vector3 Impulse { get; set; }

    internal bool? WantsSleep { get; set; }

    /// <summary>Changes the momentum at once.</summary>
    public void AddImpulse(Vector3 impulse) => (Impulse, WantsSleep) = (Impulse + impulse, false);

    /// <summary>Pushes for the length of one fixed step.</summary>
    public void AddForce(Vector3 force) => AddImpulse(force * Time.FixedDelta);

    public void Sleep() => (Impulse, WantsSleep) = (default, true);

    public void WakeUp() => WantsSleep = false;

    internal override void Activated() => Simulation.Add(this);

    internal override void Deactivated() => Simulation.Remove(this);
}
