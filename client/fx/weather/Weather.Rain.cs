/*
 * Moves the falling rain towards rainIntensity frame by frame, and runs the lightning as a routine
 * beside it. OnUpdate calls UpdateRain, which loads the assets through InitRain when first needed
 * and carries the current strength to shaders, light, sound and objects; UpdateFlash then starts
 * or stops Flash. Both darken or brighten the same light face, but under separate effects, DARK
 * and FLASH, so neither overwrites the other's value. Callers only set the two intensities.
 */
using System.Collections;
using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

public sealed partial class Weather
{
    private const float FirstFlashDelay = 3.5f;
    private const float FlickerSeconds = 0.05f;
    private const float FlashHeight = 50;

    private static readonly int _RainIntensityID = ShaderProperty.Number("_Lux_RainIntensity"), _RainRippleIntensityID = ShaderProperty.Number("_RainRippleIntensity");

    /// <summary>How hard it shall rain: 0, or from 0.5 to 1.</summary>
    public float rainIntensity;

    public float rainRippleIntensity = 0.1f;
    public string rainRippleTexPath = "Weather/Rain/Textures/Animated_WaterDrops";
    public string rainCubemapPath = "Weather/Rain/Textures/RainSkybox";
    public string rainTemplatePath = "Weather/Rain/Templates/Rain";
    public string rainWaterNormalTexPath = "Weather/Rain/Textures/RainWaterNormal";
    public Vector4 rainWaterTexST = new(5, 5, 0, 0);
    public string rainScreenDropPath = "Weather/Rain/ScreenDrops/Screen_Emitters";

    /// <summary>How bright the lightning is: 0, or from 0.5 to 1.</summary>
    public float rainflashIntensity;

    public string rainFlashPath = "Weather/Rain/ScreenDrops/Thunders_effect";

    /// <summary>The last of the rain has fallen.</summary>
    public Action? RainEndCall;

    private Texture? rainRippleTex, rainWaterNormalTex;
    private CubeTexture? rainCubemap;
    private SceneObject? rainTemplate, rainScreenDrop, rainFlash;
    private Routine? rainFlashRoutine;
    private AudioSource? mRainAudio, mThunderAudio;

    /// <summary>The rain that falls.</summary>
    public float curRainIntensity { get; private set; }

    /// <summary>
    /// Null while the core is not running: the rain is then silent, and the sound is asked for
    /// again at the next step of the ramp.
    /// </summary>
    private static IBrixAudioMgr? Sounds => BrixRootCore.IsRunning ? BrixRootCore.BrixAudioMgr : null;

    /// <summary>Loads whatever of the rain is not there yet.</summary>
    public void InitRain()
    {
        if (!rainTemplate)
        {
            rainTemplate = BuiltIn.Load<Template>(rainTemplatePath)?.Create(SceneObject);
            rainTemplate?.Transform.LocalPosition = Vector3.Zero;
        }

        // Created without a parent, unlike the rain itself, so OnDestroy has to destroy it by
        // name, as it does the flash.
        if (!rainScreenDrop)
            rainScreenDrop = BuiltIn.Load<Template>(rainScreenDropPath)?.Create();

        if (!rainFlash)
            rainFlash = BuiltIn.Load<Template>(rainFlashPath)?.Create();

        rainCubemap ??= CubeTexture.Fold(BuiltIn.Load<Texture>(rainCubemapPath));
        rainRippleTex ??= LoadPattern(rainRippleTexPath, "_Lux_RainRipples");
        rainWaterNormalTex ??= LoadPattern(rainWaterNormalTexPath, "_WaterNormalTex");
        Shader.Globals.Set(ShaderProperty.Number("_Lux_CubeMap"), rainCubemap);
        Shader.Globals.Set(ShaderProperty.Number("_WaterNormalTex_ST"), rainWaterTexST);
    }

    public void UpdateRain()
    {
        // Ramp ends exactly on the target, so a settled rain stops here each frame. A change of
        // the target by less than 0.01 is ignored too.
        if (MathF.Abs(rainIntensity - curRainIntensity) < DELTA)
            return;

        if (!rainTemplate)
            InitRain();

        curRainIntensity = Ramp(curRainIntensity, rainIntensity);
        Shader.Globals.Set(_RainIntensityID, curRainIntensity);
        // Negative, so the light sinks as the rain grows: at 0.8 the delta is -0.8, and at the end
        // of the rain it is back at 0.
        lfe?.SetDeltaData(new DeltaData { deltaLightFaceScale = -curRainIntensity }, LightFaceEffect.E_EFFECT.DARK);

        var rains = curRainIntensity > DELTA;
        // A beginning rain may still be below DELTA after its first step, say 0.008 after a frame
        // of 8 ms. The test of the target keeps that from counting as an end.
        if (rains && !mRainAudio)
            mRainAudio = Sounds?.AddSound("TQ-rain.mp3", SceneObject, loop: true, removeAtEnd: false, AudioType.AUDIO_TYPE_EFFECT, notFade: false);
        else if (!rains && rainIntensity <= DELTA)
            EndRain();

        rainScreenDrop?.SetActive(rains);
        rainTemplate?.SetActive(rains);
        SwitchShaderMacro(rains, "RAIN");
        if (rains)
            Shader.Globals.Set(_RainRippleIntensityID, rainRippleIntensity);
    }

    public void UpdateFlash()
    {
        // This runs every frame; the assignment only on null keeps a single routine going. Flash
        // reads the intensity anew at each flicker, so a change needs no restart.
        if (rainflashIntensity > DELTA)
            rainFlashRoutine ??= StartRoutine(Flash());
        else
            StopFlash();
    }

    /// <summary>Bursts of 10 to 20 flickers, 5 to 10 seconds apart, without end.</summary>
    [NativeOnly]
    public IEnumerator Flash()
    {
        yield return Wait.Seconds(FirstFlashDelay);
        var glare = new DeltaData();
        var flicker = Wait.Seconds(FlickerSeconds);
        while (true)
        {
            // Without a living target the bolt stays where it was last.
            if (rainFlash && lfe?.LookAtTarget is { IsDestroyed: false } hero)
                rainFlash!.Transform.Position = hero.Position + Vector3.UnitY * FlashHeight;

            Thunderbolt.Instance?.Strike();
            // A burst lasts 0.5 to 1 second: 0.62 / 0.05 is 12.4, which makes 13 flickers.
            for (var left = (int)MathF.Ceiling(Chance.Between(0.5f, 1) / FlickerSeconds); left > 0; left--)
            {
                Glare(glare, Chance.Between(0, rainflashIntensity));
                // Asked at each flicker, but a thunder that is still there is not doubled.
                if (!mThunderAudio)
                    mThunderAudio = Sounds?.AddSound("thunder.mp3", SceneObject, loop: false, removeAtEnd: true, AudioType.AUDIO_TYPE_EFFECT, notFade: false);

                yield return flicker;
            }

            // Takes back the last flicker, which would otherwise light the whole pause.
            Glare(glare, 0);
            yield return Wait.Seconds(Chance.Between(5, 10));
        }
    }

    private void Glare(DeltaData glare, float light)
    {
        glare.deltaLightFaceScale = light;
        lfe?.SetDeltaData(glare, LightFaceEffect.E_EFFECT.FLASH);
    }

    private void StopFlash()
    {
        if (rainFlashRoutine is null)
            return;

        StopRoutine(rainFlashRoutine);
        // Must be null again, or UpdateFlash would not start another routine. A new one waits the
        // first delay anew, also after the component was disabled.
        rainFlashRoutine = null;
        // In the middle of a burst the scene would stay as bright as the last flicker.
        lfe?.SetDeltaData(null, LightFaceEffect.E_EFFECT.FLASH);
    }

    private void EndRain()
    {
        if (mRainAudio)
            Sounds?.RemoveSound(mRainAudio, needFade: true);

        // A rain that begins while this one fades needs a sound of its own.
        mRainAudio = null;
        // Called when curRainIntensity is already down but before UpdateRain switches the objects
        // off. A handler that sets a new rainIntensity sees it taken up in the next frame.
        RainEndCall?.Invoke();
    }
}
