using Stage;

namespace BrixGame;

/// <summary>Changes the finished picture of the camera beside it through a shader. Without the shader the picture stays as it is.</summary>
public abstract class ShaderImageEffect(string shader) : Behaviour, IImageEffect
{
    private Material? material;

    public string ShaderName { get; set; } = shader;

    /// <summary>Made on first use; none as long as the shader is not loaded.</summary>
    protected Material? Material => material ??= Shader.Find(ShaderName) is { } found ? MakeMaterial(found) : null;

    public void Apply(RenderTexture source, RenderTexture target)
    {
        if (Material is not { } changed)
        {
            Rendering.Copy(source, target);
            return;
        }

        SetValues(changed, source);
        Draw(source, target, changed);
    }

    protected virtual Material MakeMaterial(Shader shader) => new(shader);

    /// <summary>Gives the shader the values of this frame.</summary>
    protected virtual void SetValues(Material material, RenderTexture source)
    {
    }

    protected virtual void Draw(RenderTexture source, RenderTexture target, Material material) => Rendering.Copy(source, target, material);

    /// <summary>The next picture makes a new one.</summary>
    protected void DestroyMaterial()
    {
        if (material is not null)
            DestroyNow(material);
        material = null;
    }
}
