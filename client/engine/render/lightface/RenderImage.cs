using Stage;

namespace BrixEngine;

/// <summary>A chain of effects on the finished picture of a camera. Each works in place on what the one before it has left.</summary>
public sealed class RenderImage : Component, IImageEffect
{
    private readonly List<Action<RenderTexture, RenderTexture>> mThirdEffect = [];
    private bool mSupported;

    public bool Supported => mSupported = mSupported || Device.Graphics is { HasImageEffects: true, HasRenderTextures: true };

    /// <summary>The chain of a camera's object; a new one rests until it gets an effect.</summary>
    public static RenderImage On(SceneObject camera)
    {
        if (camera.Get<RenderImage>() is { } found)
            return found;

        var chain = camera.Add<RenderImage>();
        chain.Enabled = false;
        return chain;
    }

    /// <summary>Adds an effect at the end; one that is there already moves there.</summary>
    public void AddImageEffect(Action<RenderTexture, RenderTexture> effect)
    {
        mThirdEffect.Remove(effect);
        mThirdEffect.Add(effect);
        Enabled = true;
    }

    public void RemoveImageEffect(Action<RenderTexture, RenderTexture> effect)
    {
        mThirdEffect.Remove(effect);
        if (mThirdEffect.Count == 0)
            Enabled = false;
    }

    public void Apply(RenderTexture source, RenderTexture target) => ThirdEffect(source, target);

    private void ThirdEffect(RenderTexture source, RenderTexture destination)
    {
        if (!Supported)
        {
            Rendering.Copy(source, destination);
            return;
        }

        if (mThirdEffect.Count == 0)
            return;

        // The source is a copy that the stage has borrowed for this effect alone, so it serves as the picture to work in.
        for (var i = 0; i < mThirdEffect.Count; i++)
            mThirdEffect[i](source, source);

        Rendering.Copy(source, destination);
    }
}
