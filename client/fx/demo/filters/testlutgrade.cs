/*
 * Grades the picture through a lookup texture: OnStart loads texture and shader, and Apply draws
 * with them, or copies the picture unchanged while either is missing.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Looks up every colour of the picture in a table: a row of squares, one for each step of blue.</summary>
public sealed class testlutgrade : Behaviour, IImageEffect
{
    private const int GradingPass = 1;

    private static readonly int table = ShaderProperty.Number("_LookupTex2D"), parameters = ShaderProperty.Number("_Params");

    public Shader? Shader2D;
    public Texture? LookupTexture;

    private Material? m_Material2D;

    public void Apply(RenderTexture source, RenderTexture target)
    {
        if (LookupTexture && Shader2D)
            RenderLut2D(source, target, LookupTexture!);
        else
            Rendering.Copy(source, target);
    }

    protected override void OnStart() => (LookupTexture, Shader2D) = (BuiltIn.Load<Texture>("yuantu"), Shader.Find("Hidden/LutGrade 2D"));

    protected override void OnDestroy() => Destroy(m_Material2D);

    private void RenderLut2D(RenderTexture source, RenderTexture target, Texture lookup)
    {
        // Kept once made, so a later change of Shader2D does not reach it.
        m_Material2D ??= new Material(Shader2D!);
        m_Material2D.Set(table, lookup);
        // The size of a texel, then the last step of blue. N squares of N texels make a width of N
        // * N: 256 by 16 gives 1/256, 1/16 and 15.
        m_Material2D.Set(parameters, new Vector4(1f / lookup.Width, 1f / lookup.Height, MathF.Sqrt(lookup.Width) - 1, 1));
        Rendering.Copy(source, target, m_Material2D, GradingPass);
    }
}
