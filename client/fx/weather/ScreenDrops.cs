using Stage;

namespace BrixGame;

/// <summary>Keeps the drops below it on the lens of the main camera.</summary>
public sealed class ScreenDrops : Behaviour
{
    protected override void OnLateUpdate()
    {
        if (Camera.Main is { } camera)
            (Transform.Position, Transform.Rotation) = (camera.Transform.Position, camera.Transform.Rotation);
    }
}
