using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Dims or brightens the light, and then switches rain and lightning.</summary>
[ActTypeName(ActType.ChangeWeather), DisplayName("Change the weather")]
public sealed class BrixActChangeWeather : BrixActTimedStep
{
    private static readonly int light = ShaderProperty.Number("light");

    /// <summary>None when the step leaves the light alone.</summary>
    private float? oriLight;

    private bool oriRain;
    private bool oriLightning;
    private bool lightningChanged;
    private bool rainChanged;

    /// <summary>Seconds in which the light changes; with 0 it jumps, and rain and lightning stay as they are.</summary>
    public float ChangeTime { get; set; }

    public bool EnableRain { get; set; }

    /// <summary>Whether there is lightning.</summary>
    public bool EnableLighting { get; set; }

    /// <summary>What all shaders get as "light".</summary>
    public float ChangeLightBrightness { get; set; }

    public override ActType ActType => ActType.ChangeWeather;

    public override void Update()
    {
        base.Update();
        if (LifeOver)
            return;

        var share = ChangeTime > 0 ? time / ChangeTime : 1;
        if (oriLight is { } from)
            SetLight(float.Lerp(from, ChangeLightBrightness, MathF.Min(share, 1)));

        if (share > 1 && EnableLighting != oriLightning && !lightningChanged)
            (Scene.FlashEnabled, lightningChanged) = (EnableLighting, true);

        if (share > 1 && EnableRain != oriRain && !rainChanged)
            (Scene.RainEnabled, rainChanged) = (EnableRain, true);
    }

    protected override void OnTrigger()
    {
        (oriRain, oriLightning) = (Scene.RainEnabled, Scene.FlashEnabled);
        // The scene does not know the brightness that the shaders have, and that is the one to come back to.
        if (ChangeLightBrightness != Scene.LightBrightness)
            oriLight = Shader.Globals.TryGet(light, out Vector4 found) ? found.X : 1;
    }

    protected override void OnEnd()
    {
        if (oriLight is { } found)
            SetLight(found);

        if (lightningChanged)
            Scene.FlashEnabled = oriLightning;

        if (rainChanged)
            Scene.RainEnabled = oriRain;

        (oriLight, lightningChanged, rainChanged) = (null, false, false);
    }

    private static void SetLight(float brightness) => Shader.Globals.Set(light, brightness);
}
