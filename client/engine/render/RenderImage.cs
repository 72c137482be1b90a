using Stage;

namespace BrixEngine;

/// <summary>A chain of effects on the finished picture of a camera. Each works in place on what the one before it has left.</summary>
public sealed class RenderImage : Component, IImageEffect
{
    private readonly List<Action<RenderTexture, RenderTexture>> effects = [];

    /// <summary>Adds an effect at the end; one that is there already moves there.</summary>
    public void AddImageEffect(Action<RenderTexture, RenderTexture> effect)
    {
        effects.Remove(effect);
        effects.Add(effect);
        Enabled = true;
    }

    public void RemoveImageEffect(Action<RenderTexture, RenderTexture> effect)
    {
        effects.Remove(effect);
        Enabled = effects.Count > 0;
    }

    public void Apply(RenderTexture source, RenderTexture target)
    {
        for (var i = 0; i < effects.Count; i++)
            effects[i](source, source);

        Rendering.Copy(source, target);
    }
}
