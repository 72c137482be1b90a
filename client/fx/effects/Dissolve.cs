using Stage;

namespace BrixGame;

/// <summary>A picture that lies over the view burns away.</summary>
public sealed class Dissolve() : ShaderImageEffect("Hidden/Dissolve")
{
    private static readonly int picture = ShaderProperty.Number("_DissolveTex");
    private static readonly int noise = ShaderProperty.Number("_DissolveNoise");
    private static readonly int burnt = ShaderProperty.Number("_DissolveAmount");
    private static readonly int innerColor = ShaderProperty.Number("_DissolveColor");
    private static readonly int outerColor = ShaderProperty.Number("_DissolveColor2");

    public Material? Mat => Material;

    /// <summary>The picture that burns.</summary>
    public Texture? DissolveTexture { set => Mat?.Set(picture, value); }

    /// <summary>0 is the whole picture, 1 nothing of it.</summary>
    public float amount { get; set; } = 0.1f;

    /// <summary>The colours of the burning edge, from the picture outwards.</summary>
    public Color dissolveColor { get; set; } = new(1, 0, 0);

    public Color dissolveColor2 { get; set; } = new(1, 0.62f, 0);

    protected override void OnDestroy() => DestroyMaterial();

    protected override Material MakeMaterial(Shader shader)
    {
        var material = new Material(shader);
        material.Set(noise, BuiltIn.Load<Texture>("tex/dissolve"));
        material.Set(burnt, 0);
        return material;
    }

    protected override void SetValues(Material material, RenderTexture source)
    {
        material.Set(burnt, amount);
        material.Set(innerColor, dissolveColor);
        material.Set(outerColor, dissolveColor2);
    }
}
