using Stage;

namespace BrixGame;

/// <summary>The view of somebody who wakes up: heavy lids open and close.</summary>
public sealed class EyesVisionFilter() : CameraFilter("Filters/EyesVision")
{
    public const float Shut = 21.7f;

    /// <summary>The lids' clock in seconds. They are shut every 3.1, and so at <see cref="Shut"/>.</summary>
    public float TimeX;

    protected override void OnUpdate() => TimeX += Time.Delta;

    protected override void SetValues(Material material, RenderTexture source) => material.Set(TimeXId, TimeX);
}
