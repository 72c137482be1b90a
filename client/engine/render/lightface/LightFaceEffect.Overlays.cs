/*
 * Adds the overlays to the scene's own settings and writes the sums to global shader values, or to
 * the bloom component for the glow. Writers put a DeltaData into their slot with SetDeltaData, and
 * LightFaceEffect's OnUpdate calls GlowUpdate, FogUpdate and LightScaleUpdate to sum all slots
 * anew. A scenario can hold the fog for itself: SetCurFog bypasses the sum, while FogUpdate goes
 * on composing in the background until RevertFogSettingAfterScenario shows the result.
 */
using System.Numerics;
using Stage;

namespace BrixEngine;

// The settings and the overlays, summed up for the shaders.
public sealed partial class LightFaceEffect
{
    /// <summary>
    /// Subtracted from the light colour in SetLightShader, so the shaders get an offset around
    /// zero: a red of 0.7 is sent as 0.2, and middle grey as 0.
    /// </summary>
    private static readonly Color neutral = new(0.5f, 0.5f, 0.5f, 0.5f);

    private static readonly int lightFaceScaleId = ShaderProperty.Number("_LightFaceScale");
    private static readonly int roleLightAdjustId = ShaderProperty.Number("_RoleLightAdjust");
    private static readonly int clearColorId = ShaderProperty.Number("_ClearColor");
    private static readonly int gameTimeId = ShaderProperty.Number("_GameTime");
    private static readonly int fogColorId = ShaderProperty.Number("_FogColor");
    private static readonly int fogIntensityId = ShaderProperty.Number("_FogIntensity");
    private static readonly int fogStartId = ShaderProperty.Number("_FogStart");
    private static readonly int fogEndId = ShaderProperty.Number("_FogEnd");
    private static readonly int fogHeightId = ShaderProperty.Number("_FogHeight");
    private static readonly int pointLightId = ShaderProperty.Number("_PointLight");
    private static readonly int specLightId = ShaderProperty.Number("_SpecLight");

    /// <summary>
    /// Indexed by E_EFFECT; null is an empty slot. The slots hold the writers' own objects, so a
    /// writer can change its values without setting them again.
    /// </summary>
    private readonly DeltaData?[] mDeltaDataArray = new DeltaData?[(int)E_EFFECT.MAX];

    // The fog of the last frame, whether it was shown or a scenario's.
    private Color mRevertFogColor;
    private float mRevertFogIntensity, mRevertFogStart, mRevertFogEnd, mRevertFogHeight;
    private bool isInScenarioState;

    /// <summary>The slots for overlays: one for each kind of writer.</summary>
    public enum E_EFFECT
    {
        /// <summary>The nearest environment area.</summary>
        ENVIR,

        /// <summary>Lightning.</summary>
        FLASH,

        /// <summary>Rain clouds.</summary>
        DARK,
        MORROW_DARK,
        /// <summary>
        /// The number of slots and not one itself, so a new kind has to go before it.
        /// </summary>
        MAX,
    }

    /// <summary>
    /// A curLight of 0.25 between a night of 0.1 and a day of 0.5 gives 0.2.
    /// </summary>
    private Color PresentClearColor => Color.Lerp(nightColor, clearColor, curLight);

    /// <summary>Puts an overlay into a slot; none empties it.</summary>
    public void SetDeltaData(DeltaData? data, E_EFFECT type)
    {
        // Other values, MAX among them, are ignored without a word.
        if (type is >= E_EFFECT.ENVIR and < E_EFFECT.MAX)
            mDeltaDataArray[(int)type] = data;
    }

    /// <summary>Shows a scenario's fog, whatever settings and overlays say, until it is reverted.</summary>
    public void SetCurFog(Color color, float intensity, float start, float end, float height)
    {
        // Keeps FogUpdate from writing over this fog in the next frame.
        isInScenarioState = true;
        SetFogShader(color, intensity, start, end, height);
    }

    public void RevertFogSettingAfterScenario()
    {
        isInScenarioState = false;
        // Shows the fog that FogUpdate composed last, without waiting for the next frame.
        ShowComposedFog();
    }

    internal static void SetLightShader(float scale, float roleLight, Color clear)
    {
        Shader.Globals.Set(lightFaceScaleId, scale);
        Shader.Globals.Set(roleLightAdjustId, roleLight);
        Shader.Globals.Set(clearColorId, (Vector4)clear - neutral);
    }

    internal static void SetFogShader(Color color, float intensity, float start, float end, float height)
    {
        Shader.Globals.Set(fogColorId, color);
        Shader.Globals.Set(fogIntensityId, intensity);
        Shader.Globals.Set(fogStartId, start);
        Shader.Globals.Set(fogEndId, end);
        Shader.Globals.Set(fogHeightId, height);
    }

    internal void SetGlow(float strength, float threshold) => (BloomInst.mIntensity, BloomInst.mThreshhold) = (strength, threshold);

    /// <summary>
    /// The settings alone, without overlays, for the start.
    /// </summary>
    internal void FogInit() => SetFogShader(fogColor, fogIntensity, fogStart, fogEnd, fogHeight);

    internal void GlowInit() => SetGlow(intensity, threshhold);

    internal void LightScaleUpdate()
    {
        // Summed in locals, because adding to the settings themselves would pile the overlays up
        // frame after frame. An environment area that wants a scale of 3 where the scene has 1
        // brings 2 in its core, and the sum is 3; halfway to its edge it brings 1, and the sum is
        // 2.
        var (scale, roleLight) = (lightFaceScale, roleLightAdjust);
        foreach (var overlay in mDeltaDataArray)
        {
            if (overlay is null)
                continue;

            scale += overlay.deltaLightFaceScale;
            roleLight += overlay.deltaRoleLightAdjust;
        }

        SetLightShader(scale, roleLight, PresentClearColor);
    }

    internal void FogUpdate()
    {
        // Starts from the settings each time, so an emptied slot leaves nothing behind.
        var color = new Vector3(fogColor.R, fogColor.G, fogColor.B);
        (mRevertFogIntensity, mRevertFogStart, mRevertFogEnd, mRevertFogHeight) = (fogIntensity, fogStart, fogEnd, fogHeight);
        foreach (var overlay in mDeltaDataArray)
        {
            if (overlay is null)
                continue;

            color += overlay.deltaFogColor;
            mRevertFogIntensity += overlay.deltaFogIntensity;
            mRevertFogStart += overlay.deltaFogStart;
            mRevertFogEnd += overlay.deltaFogEnd;
            mRevertFogHeight += overlay.deltaFogHeight;
        }

        // Overlays carry no alpha, so the setting's own is kept.
        mRevertFogColor = new Color(color.X, color.Y, color.Z, fogColor.A);
        // Only the showing is held back in a scenario; the sum above stays current for the return.
        if (!isInScenarioState)
            ShowComposedFog();
    }

    internal void GlowUpdate()
    {
        var (strength, threshold) = (intensity, threshhold);
        foreach (var overlay in mDeltaDataArray)
        {
            if (overlay is null)
                continue;

            strength += overlay.deltaIntensity;
            threshold += overlay.deltaThreshhold;
        }

        SetGlow(strength, threshold);
    }

    /// <summary>Figures stand in screens too, and must not keep the night of a level that has gone.</summary>
    private void LeavePlainLight()
    {
        // Global shader values outlive this component, so they are put back by hand: scale 1, no
        // extra light on figures, no colour offset, fog of no intensity and full day.
        SetLightShader(1, 0, neutral);
        SetFogShader(fogColor, 0, fogStart, fogEnd, fogHeight);
        Shader.Globals.Set(gameTimeId, 1);
    }

    private void ShowComposedFog() => SetFogShader(mRevertFogColor, mRevertFogIntensity, mRevertFogStart, mRevertFogEnd, mRevertFogHeight);
}
