using Stage;

namespace BrixGame;

/// <summary>The picture rushes outwards from its middle.</summary>
public sealed class RadialBlurFilter() : CameraFilter("Filters/RadialBlur")
{
    /// <summary>The length of the streaks, as a share of their distance from the middle.</summary>
    public float Intensity = 0.125f;

    protected override void SetValues(Material material, RenderTexture source) => material.Set(ValueId, Intensity);
}
