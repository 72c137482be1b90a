namespace Stage;

/// <summary>A component beside a camera that changes its finished picture. Several work one after the other, in the order of the components.</summary>
public interface IImageEffect
{
    /// <summary>Draws the source, changed, into the target; usually with <see cref="Rendering.Copy(Texture, RenderTexture, Material, int)"/>.</summary>
    void Apply(RenderTexture source, RenderTexture target);
}
