using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A cheap blur, worked out in a smaller picture. One setting drives all of them.</summary>
public sealed class DownsampleBlurFilter() : CameraFilter("Filters/DownsampleBlur")
{
    private const float LongestTime = 100;

    private static readonly int amountId = ShaderProperty.Number("_Amount");

    public float TimeX = 1;

    /// <summary>How far it reaches, in pixels of the smaller picture.</summary>
    public float Amount = 2;

    /// <summary>That many times smaller is the picture in each direction; at least 1.</summary>
    public int FastFilter { get; set => field = Math.Max(1, value); } = 2;

    public static float ChangeAmount { get; set; }

    public static int ChangeFastFilter { get; set; }

    protected override void OnStart()
    {
        (ChangeAmount, ChangeFastFilter) = (Amount, FastFilter);
        base.OnStart();
    }

    protected override void OnUpdate() => (Amount, FastFilter) = (ChangeAmount, ChangeFastFilter);

    protected override void SetValues(Material material, RenderTexture source)
    {
        TimeX += Time.Delta;
        if (TimeX > LongestTime)
            TimeX = 0;

        material.Set(TimeXId, TimeX);
        material.Set(amountId, Amount);
        material.Set(ScreenResolutionId, new Vector4((int)Screen.Size.X / FastFilter, (int)Screen.Size.Y / FastFilter, 0, 0));
    }

    protected override void Draw(RenderTexture source, RenderTexture target, Material material)
    {
        if (FastFilter == 1)
        {
            base.Draw(source, target, material);
            return;
        }

        var small = RenderTexture.Borrow(Math.Max(1, source.Width / FastFilter), Math.Max(1, source.Height / FastFilter), filter: TextureFilter.Trilinear);
        Rendering.Copy(source, small, material);
        Rendering.Copy(small, target);
        RenderTexture.Return(small);
    }
}
