using Stage;

namespace BrixGame;

/// <summary>The picture loses its colours.</summary>
public sealed class GrayScaleFilter() : CameraFilter("Filters/GrayScale")
{
    /// <summary>0 is the picture as it is, 1 all grey.</summary>
    public float Fade = 1;

    protected override void SetValues(Material material, RenderTexture source) => material.Set(ValueId, Fade);
}
