using Stage;

namespace BrixGame;

/// <summary>An effect that stays on its camera and is switched: it holds a material only while it is on.</summary>
public abstract class CameraFilter(string shader) : ShaderImageEffect(shader)
{
    protected static readonly int ScreenResolutionId = ShaderProperty.Number("_ScreenResolution");
    protected static readonly int ValueId = ShaderProperty.Number("_Value");
    protected static readonly int Value2Id = ShaderProperty.Number("_Value2");
    protected static readonly int TimeXId = ShaderProperty.Number("_TimeX");

    protected override void OnStart()
    {
        if (!Device.Graphics.HasImageEffects)
            Enabled = false;
    }

    protected override void OnDisable() => DestroyMaterial();
}
