using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>The picture is lit by itself: what is bright grows brighter, what is dark darker.</summary>
public sealed class HardLightFilter() : CameraFilter("Filters/HardLight")
{
    /// <summary>Towards 1 the light is the picture's brightness alone, without its colours.</summary>
    public float SwitchCameraToCamera2;

    /// <summary>0 is the picture as it is, 1 the whole effect.</summary>
    public float BlendFX;

    protected override void SetValues(Material material, RenderTexture source)
    {
        material.Set(ValueId, BlendFX);
        material.Set(Value2Id, SwitchCameraToCamera2);
        material.Set(ScreenResolutionId, new Vector4(source.Width, source.Height, 0, 0));
    }
}
