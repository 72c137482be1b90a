using System.Numerics;

namespace Stage;

/// <summary>One particle on its way.</summary>
internal struct Particle
{
    public Vector3 Position, Velocity;
    public Color Color;
    public float Age, Life, Size, Rotation, Spin;

    /// <summary>Chosen at birth, from 0 to 1: the picture of those that keep one.</summary>
    public float Chance;

    public readonly float Share => Age / Life;
}
