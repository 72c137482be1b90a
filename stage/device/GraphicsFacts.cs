namespace Stage;

/// <summary>What the graphics card tells about itself.</summary>
/// <param name="MemorySize">In MB; 0 when it does not tell.</param>
public sealed record GraphicsFacts(string Name, string Version, string Interface, int MemorySize, int MaxTextureSize);
