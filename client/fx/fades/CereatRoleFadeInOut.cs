/*
 * Swaps the figure's shared material between its own and a transparent copy, which OnCreate
 * prepares once. FadeOut puts the copy on and arms OnUpdate, which lowers the alpha frame by
 * frame; FadeIn disarms it and puts the figure's own material back. The layer changes together
 * with the material.
 */
using Stage;

namespace BrixGame;

/// <summary>Lets a figure fade away within a second, and brings it back at once.</summary>
[ForScripts]
public sealed class CereatRoleFadeInOut : Behaviour
{
    private static readonly int alpha = ShaderProperty.Number("_Alpha");

    private Material? mMat, mOriginalMat;
    private SkinnedMeshRenderer? mRenderer;
    private float mAlpha = 1;
    private bool mFadeOut;
    private SceneObject? matSceneObject;

    public void FadeOut()
    {
        if (mMat is null)
            return;

        (mAlpha, mFadeOut) = (1, true);
        mMat.Set(alpha, mAlpha);
        (matSceneObject!.Layer, mRenderer!.SharedMaterial) = (LayerDef.Default, mMat);
    }

    public void FadeIn()
    {
        if (mMat is null)
            return;

        mFadeOut = false;
        (matSceneObject!.Layer, mRenderer!.SharedMaterial) = (LayerDef.Player, mOriginalMat);
    }

    protected override void OnCreate()
    {
        mRenderer = GetInChildren<SkinnedMeshRenderer>(includeInactive: true);
        // Without the shader or a material mMat stays null, and both fades return at once.
        if (Shader.Find("Brix/Role Transparent") is not { } shader || mRenderer?.SharedMaterial is not { } own)
            return;

        (mOriginalMat, mMat, matSceneObject) = (own, new Material(own) { Shader = shader }, mRenderer.SceneObject);
    }

    protected override void OnUpdate()
    {
        if (!mFadeOut)
            return;

        mAlpha -= Time.Delta;
        // Who changes the figure's colours meanwhile has made a copy of the transparent material.
        if (mRenderer!.SharedMaterial is { } shown && shown.Shader == mMat!.Shader)
            shown.Set(alpha, mAlpha);

        // The last step may write an alpha just below 0. The figure then keeps the transparent
        // material until FadeIn.
        mFadeOut = mAlpha > 0;
    }

    protected override void OnDestroy() => Destroy(mMat);
}
