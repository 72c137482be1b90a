using Stage;

namespace BrixGame;

/// <summary>Sight narrows to a hole in a dark red veil.</summary>
public sealed class BloodVisionFilter() : CameraFilter("Filters/BloodVision")
{
    /// <summary>The hole's radius and the width of its edge; 1 is from the middle of the picture to its side.</summary>
    public float HoleSize = 0.6f, HoleSmooth = 0.3f;

    protected override void SetValues(Material material, RenderTexture source)
    {
        material.Set(ValueId, HoleSize);
        material.Set(Value2Id, HoleSmooth);
    }
}
