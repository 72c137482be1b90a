namespace BrixEngine;

/// <summary>The shadow of an actor.</summary>
public enum EShadowType
{
    E_None = 0,

    /// <summary>A dark spot under the feet.</summary>
    E_FakeShadow = 1,

    /// <summary>Drawn by the level's shadow camera.</summary>
    E_RealShadow = 2,

    /// <summary>The figure once more, flattened onto the height of its feet.</summary>
    E_PlanarShadow = 3,
}
