/*
 * Plays a named camera curve from the step's trigger until its end; no player may come back, and
 * then the step does nothing.
 */
namespace BrixEngine.Implement;

/// <summary>Flies the camera along a curve, unless it is on one already.</summary>
[ActTypeName(ActType.CameraCurve), DisplayName("Camera flight")]
public sealed class BrixActCameraCurve : BrixActComponent
{
    private BrixCameraCurve? player;

    [DisplayName("Curve")]
    public string CurveName { get; set; } = "";

    public override ActType ActType => ActType.CameraCurve;

    public override void GetNamedAssets(HashSet<string> assets) => assets.Add(BrixCameraCurve.AssetOf(CurveName ?? ""));

    protected override void OnTrigger()
    {
        Enable = false;
        player = BrixCameraCurve.AddCameraCurve();
        // Passes on how late the trigger came, in milliseconds: 250 for a step due at 1 s that
        // triggers at 1.25 s.
        player?.Play(CurveName, (LocalTime - TriggerTime) * 1000);
    }

    protected override void OnEnd()
    {
        player?.Stop();
        player = null;
    }
}
