using Stage;

namespace BrixGame;

/// <summary>The colours go out as in the evening: red first, blue last.</summary>
public sealed class RGBColorFilter() : CameraFilter("Filters/RGBColor")
{
    /// <summary>0 is the picture as it is, 1 black.</summary>
    public float Value = 0.5f;

    protected override void SetValues(Material material, RenderTexture source) => material.Set(ValueId, Value);
}
