namespace Stage;

/// <summary>Where particles start and which way they fly. Sizes are those of <see cref="ParticleSystem.ShapeSize"/>.</summary>
public enum EmitterShape
{
    /// <summary>From one point, forward along z.</summary>
    Point,

    /// <summary>From within a ball, outward.</summary>
    Sphere,

    /// <summary>From within the upper half of a ball, outward.</summary>
    Dome,

    /// <summary>From a disc around z, forward and apart by <see cref="ParticleSystem.ShapeAngle"/>.</summary>
    Cone,

    /// <summary>From within a box, forward along z.</summary>
    Box,

    /// <summary>From a circle in the x-y plane, outward.</summary>
    Circle,
}
