/*
 * Lays a glow over a camera's picture in four shader passes. Apply hands the picture to Bloom,
 * which picks the bright parts into a small texture, blurs them in two directions and composes the
 * result with the full-size source. Without the shader or the device's support the source is
 * copied unchanged, so the destination is written on every path. The material is made on start, or
 * with a later picture if it is still missing, and dropped with the object.
 */
using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>The glow: what is brighter than a threshold spreads into its surroundings.</summary>
public sealed class XBloom : Behaviour, IImageEffect
{
    /// <summary>The glow is worked out in a picture that is so much smaller in each direction.</summary>
    private const int Shrink = 4;

    private const int ComposePass = 0, PickPass = 1, BlurAcrossPass = 2, BlurUpPass = 3;

    private static readonly int strParameter = ShaderProperty.Number("_Parameter");
    private static readonly int strBloom = ShaderProperty.Number("_Bloom");

    public float mThreshhold = -1;
    public float mIntensity = 0.3f;

    private Material? mBloomMaterial;
    private bool mSupported;

    /// <summary>
    /// Once true it stays true; until then each reading asks again, since the material may be made
    /// later.
    /// </summary>
    public bool Supported =>
        mSupported = mSupported || (Device.Graphics is { HasImageEffects: true, HasRenderTextures: true } && mBloomMaterial?.Shader.IsSupported == true);

    public void CreateBloomMaterial()
    {
        if (mBloomMaterial is null && Shader.Find("Hidden/MobileBloom") is { } shader)
            mBloomMaterial = new Material(shader);
    }

    /// <summary>Whether there can be no glow; the picture has then been passed on as it is.</summary>
    public bool EarlyOutIfNotSupported(RenderTexture source, RenderTexture destination)
    {
        if (Supported)
            return false;

        Rendering.Copy(source, destination);
        return true;
    }

    public void Apply(RenderTexture source, RenderTexture target) => Bloom(source, target);

    protected override void OnStart()
    {
        DropMaterial();
        CreateBloomMaterial();
    }

    protected override void OnDestroy() => DropMaterial();

    private void DropMaterial()
    {
        Destroy(mBloomMaterial);
        mBloomMaterial = null;
    }

    private void Bloom(RenderTexture source, RenderTexture destination)
    {
        CreateBloomMaterial();
        if (mBloomMaterial is not { } material)
        {
            Rendering.Copy(source, destination);
            return;
        }

        if (EarlyOutIfNotSupported(source, destination))
            return;

        // 1920 by 1080 becomes 480 by 270; a side under 4 would divide to 0, so it is held at 1.
        var (width, height) = (Math.Max(1, source.Width / Shrink), Math.Max(1, source.Height / Shrink));
        var (bright, between) = (RenderTexture.Borrow(width, height), RenderTexture.Borrow(width, height));
        material.Set(strParameter, new Vector4(0, 0, mThreshhold, mIntensity));
        Rendering.Copy(source, bright, material, PickPass);
        Rendering.Copy(bright, between, material, BlurAcrossPass);
        // Going back into bright saves a third texture and leaves the finished glow there for the
        // compose pass.
        Rendering.Copy(between, bright, material, BlurUpPass);
        material.Set(strBloom, bright);
        Rendering.Copy(source, destination, material, ComposePass);
        RenderTexture.Return(bright);
        RenderTexture.Return(between);
    }
}
