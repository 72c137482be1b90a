using Stage;

namespace BrixGame;

/// <summary>Red and blue drift apart while the picture burns out to white.</summary>
public sealed class RGBDistortionFilter() : CameraFilter("Filters/RGBDistortion")
{
    private static readonly int distortion = ShaderProperty.Number("_Distortion");

    /// <summary>0 is the picture as it is, 1 white.</summary>
    public float value;

    protected override void SetValues(Material material, RenderTexture source) => material.Set(distortion, value);
}
