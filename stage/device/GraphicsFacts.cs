namespace Stage;

/// <summary>What the graphics card tells about itself, and what every card can do that runs the stage at all.</summary>
/// <param name="MemorySize">In MB; 0 when it does not tell.</param>
public sealed record GraphicsFacts(string Name, string Version, string Interface, int MemorySize, int MaxTextureSize)
{
    /// <summary>Whether the processor draws, for want of a graphics card.</summary>
    public bool IsSoftware { get; init; }

    /// <summary>Ten times the shader model.</summary>
    public int ShaderLevel { get; init; } = 40;

    public bool HasImageEffects { get; init; } = true;

    public bool HasRenderTextures { get; init; } = true;

    public bool HasShadows { get; init; } = true;

    public bool Has3DTextures { get; init; } = true;

    /// <summary>Whether the sides of a texture may be other than powers of two.</summary>
    public bool HasOddSizes { get; init; } = true;

    public bool HasComputeShaders { get; init; }
}
