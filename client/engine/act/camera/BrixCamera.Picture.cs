/*
 * Forwards fog and light settings to the light face and keeps the camera's list of post effects.
 * Without a live light face the getters give 0 or false and the setters do nothing. GetPostEffect
 * adds an effect, UpdatePostEffects prepares the enabled ones and drops the others, and
 * OnRenderPostEffect draws them in list order.
 */
using Stage;

namespace BrixEngine.Implement;

// What the camera passes on to its light face: fog, light and the effects on the finished picture.
public sealed partial class BrixCamera
{
    /// <summary>
    /// Marks a fog distance to be left as it is: SetFog(0.5f, -9999, 80) sets the intensity and the
    /// end but keeps the start.
    /// </summary>
    private const float Unchanged = -9999;

    private readonly List<IBrixPostEffect> postEffects = [];
    private LightFaceEffect? _lightFaceEffect;

    public bool HideScene { get => LightFace?.CullingSceneObj ?? false; set => LightFace?.CullingSceneObj = value; }

    public float FogIntensity { get => LightFace?.fogIntensity ?? 0; set => LightFace?.fogIntensity = value; }

    public float FogStart { get => LightFace?.fogStart ?? 0; set => LightFace?.fogStart = value; }

    public float FogEnd { get => LightFace?.fogEnd ?? 0; set => LightFace?.fogEnd = value; }

    public float RoleLightAdjust { get => LightFace?.roleLightAdjust ?? 0; set => LightFace?.roleLightAdjust = value; }

    /// <summary>
    /// Turns an object that fails its own truth test into a plain null, which the ?. and pattern
    /// checks here rely on.
    /// </summary>
    private LightFaceEffect? LightFace => _lightFaceEffect ? _lightFaceEffect : null;

    public LightFaceEffect? GetLightFaceEffect() => LightFace;

    public void SetFog(float intensity, float start, float end)
    {
        FogIntensity = intensity;
        if (start != Unchanged)
            FogStart = start;

        if (end != Unchanged)
            FogEnd = end;
    }

    public T GetPostEffect<T>()
        where T : class, IBrixPostEffect, new()
    {
        // One effect serves all callers that ask for its type, so their settings meet in the same
        // object.
        if (postEffects.Find(static effect => effect is T) is T found)
            return found;

        var made = new T();
        postEffects.Add(made);
        LightFace?.AddImageEffect(OnRenderPostEffect);
        return made;
    }

    public void RemovePostEffect<T>()
        where T : class, IBrixPostEffect
    {
        if (postEffects.FindIndex(static effect => effect is T) is >= 0 and var index)
            RemovePostEffect(index);
    }

    public void RemovePostEffect(int effectIndex)
    {
        postEffects[effectIndex].Dispose();
        postEffects.RemoveAt(effectIndex);
        // The callback serves the whole list, so it goes only with the last effect.
        if (postEffects.Count == 0)
            LightFace?.RemoveImageEffect(OnRenderPostEffect);
    }

    public void RemoveAllPostEffect()
    {
        while (postEffects.Count > 0)
            RemovePostEffect(0);
    }

    /// <summary>The light face's chain hands in one texture as source and destination, so that the effects add up.</summary>
    public void OnRenderPostEffect(RenderTexture sourceTexture, RenderTexture destTexture)
    {
        var isDrawn = false;
        for (var i = 0; i < postEffects.Count && LightFace is { } lightFace; i++)
        {
            var effect = postEffects[i];
            if (!effect.Enabled)
                continue;

            // An effect without a material is initialized now and misses this picture.
            if (!effect.EffectMaterial)
            {
                effect.Initialize(lightFace);
                continue;
            }

            effect.UpdateMaterialParameter();
            // Source and destination may be the same texture, so the effect draws into a borrowed
            // one first and the result is copied back.
            var between = RenderTexture.Borrow((int)Screen.Size.X, (int)Screen.Size.Y);
            Rendering.Copy(sourceTexture, between, effect.EffectMaterial!);
            Rendering.Copy(between, destTexture);
            RenderTexture.Return(between);
            isDrawn = true;
        }

        // With nothing drawn, a separate destination still needs the picture; a shared texture
        // already holds it.
        if (!isDrawn && sourceTexture != destTexture)
            Rendering.Copy(sourceTexture, destTexture);
    }

    private void UpdatePostEffects()
    {
        // Runs backwards because removal shifts later effects down: after index 1 of 3 goes, the
        // old index 2 has already been updated.
        for (var i = postEffects.Count - 1; i >= 0 && LightFace is { } lightFace; i--)
        {
            var effect = postEffects[i];
            // Disabling an effect disposes of it here, so the next GetPostEffect makes a new one.
            if (!effect.Enabled)
            {
                RemovePostEffect(i);
                continue;
            }

            if (!effect.EffectMaterial)
                effect.Initialize(lightFace);

            effect.Update(lightFace);
        }
    }
}
