namespace Stage;

/// <summary>A texture that cameras and image effects draw into.</summary>
public sealed class RenderTexture(int width, int height, int depthBits = 0, string name = "") : Texture(width, height, null, name)
{
    public int DepthBits { get; } = depthBits;

    /// <summary>The graphics card's number of the target; the renderer's business.</summary>
    internal uint GpuTarget, GpuDepth;
}
