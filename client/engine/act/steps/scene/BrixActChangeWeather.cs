using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Dims or brightens the light, and then switches rain and lightning.</summary>
[ActTypeName(ActType.ChangeWeather), DisplayName("Change the weather")]
public sealed class BrixActChangeWeather : BrixActTimedStep
{
    private static readonly int light = ShaderProperty.Number("light");

    private readonly FoundValue<float> oriLight = new("light");
    private readonly FoundValue<bool> oriRain = new("rain");
    private readonly FoundValue<bool> oriLightning = new("lightning");
    private bool changesLight;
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
        if (changesLight)
            SetLight(float.Lerp(oriLight.Value, ChangeLightBrightness, MathF.Min(share, 1)));

        if (share > 1 && EnableLighting != oriLightning.Value && !lightningChanged)
            (Scene.FlashEnabled, lightningChanged) = (EnableLighting, true);

        if (share > 1 && EnableRain != oriRain.Value && !rainChanged)
            (Scene.RainEnabled, rainChanged) = (EnableRain, true);
    }

    protected override void OnTrigger()
    {
        oriRain.Keep(Scene, Scene.RainEnabled);
        oriLightning.Keep(Scene, Scene.FlashEnabled);
        changesLight = ChangeLightBrightness != Scene.LightBrightness;

        // The scene does not know the brightness that the shaders have, and that is the one to come back to.
        if (changesLight)
            oriLight.Keep(Scene, Shader.Globals.TryGet(light, out Vector4 found) ? found.X : 1);
    }

    protected override void OnEnd()
    {
        var (brightness, lightning, rain) = (oriLight.Return(), oriLightning.Return(), oriRain.Return());
        if (changesLight)
            SetLight(brightness);

        if (lightningChanged)
            Scene.FlashEnabled = lightning;

        if (rainChanged)
            Scene.RainEnabled = rain;

        changesLight = lightningChanged = rainChanged = false;
    }

    private static void SetLight(float brightness) => Shader.Globals.Set(light, brightness);
}
