using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>Changes the finished picture of the camera beside it through a shader.</summary>
public abstract class ShaderImageEffect(string shader) : Behaviour, IImageEffect
{
    private Material? material;

    /// <summary>Made on first use; none as long as the shader is not loaded.</summary>
    protected Material? Material => material ??= Shader.Find(shader) is { } found ? new Material(found) : null;

    public void Apply(RenderTexture source, RenderTexture target)
    {
        if (Material is not { } changed)
        {
            Rendering.Copy(source, target);
            return;
        }

        SetValues(changed);
        Rendering.Copy(source, target, changed);
    }

    /// <summary>Gives the shader the values of this frame.</summary>
    protected virtual void SetValues(Material material)
    {
    }
}
