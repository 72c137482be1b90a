using Stage;

namespace BrixGame;

/// <summary>Puts the whole picture of the camera beside it out of focus.</summary>
public sealed class BlurFilter : Behaviour, IImageEffect
{
    /// <summary>Rows of the picture in which it is blurred: it looks the same on screens of any size.</summary>
    private const int Rows = 192;

    private Material? material;

    /// <summary>Blurs along one axis and then the other, in a picture that is that much smaller in each direction.</summary>
    public static void Blur(RenderTexture source, RenderTexture target, Material blend, int scale)
    {
        var (width, height) = (source.Width / scale, source.Height / scale);
        var across = RenderTexture.Borrow(width, height);
        var both = RenderTexture.Borrow(width, height);
        Rendering.Copy(source, across);
        Rendering.Copy(across, both, blend, pass: 0);
        Rendering.Copy(both, across, blend, pass: 1);
        Rendering.Copy(across, target);
        RenderTexture.Return(across);
        RenderTexture.Return(both);
    }

    public void Apply(RenderTexture source, RenderTexture target)
    {
        material ??= Shader.Find("Hidden/Blend") is { } shader ? new Material(shader) : null;
        if (material is null)
            Rendering.Copy(source, target);
        else
            Blur(source, target, material, Math.Max(1, source.Height / Rows));
    }
}
