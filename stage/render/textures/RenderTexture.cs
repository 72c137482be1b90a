namespace Stage;

/// <summary>A texture that cameras and image effects draw into.</summary>
public sealed class RenderTexture(int width, int height, int depthBits = 0, string name = "") : Texture(width, height, null, name)
{
    private static readonly List<RenderTexture> spare = [];
    private int returnedIn;

    /// <summary>Anything above 0 gives it a depth buffer, which models need.</summary>
    public int DepthBits { get; } = depthBits;

    /// <summary>Whether a pixel has 16 bits, four for each channel, instead of 32.</summary>
    public bool IsCoarse { get; init; }

    /// <summary>The graphics card's number of the target; the renderer's business.</summary>
    internal uint GpuTarget, GpuDepth, GpuSmooth, GpuSmoothColor, GpuSmoothDepth;

    /// <summary>Whether the latest picture also stands where edges are smoothed.</summary>
    internal bool IsSmoothNow { get; set; }

    /// <summary>A target for a short while; what it shows at first is left to chance.</summary>
    public static RenderTexture Borrow(int width, int height, int depthBits = 0, TextureFilter filter = TextureFilter.Bilinear)
    {
        for (var i = spare.Count - 1; i >= 0; i--)
        {
            var found = spare[i];
            if (found.Width != width || found.Height != height || found.DepthBits > 0 != depthBits > 0 || found.Filter != filter)
                continue;
            spare.RemoveAt(i);
            return found;
        }
        return new RenderTexture(width, height, depthBits, "borrowed") { Filter = filter };
    }

    /// <summary>Gives a borrowed target back.</summary>
    public static void Return(RenderTexture? texture)
    {
        if (!texture || spare.Contains(texture!))
            return;
        texture!.returnedIn = Time.FrameCount;
        spare.Add(texture);
    }

    /// <summary>Lets go of targets that nobody has borrowed for some frames.</summary>
    internal static void FreeUnused()
    {
        for (var i = spare.Count - 1; i >= 0; i--)
            if (Time.FrameCount - spare[i].returnedIn > 60)
            {
                DestroyNow(spare[i]);
                spare.RemoveAt(i);
            }
    }
}
