using Stage;

namespace BrixGame;

/// <summary>Another view comes over the present one within a second.</summary>
public sealed class CutscenesEffect() : SharedImageEffect("Brix/ImageEffect/CutscenesEffect")
{
    private static readonly int m2ndTexId = ShaderProperty.Number("_2ndTex");
    private static readonly int share = ShaderProperty.Number("_lerp");

    private float timeCount;

    /// <summary>The other view.</summary>
    public RenderTexture? m2ndTex { get; set; }

    protected override void SetValues(Material material, RenderTexture source)
    {
        material.Set(m2ndTexId, m2ndTex);
        material.Set(share, timeCount);
        timeCount += Time.Delta;
    }
}
