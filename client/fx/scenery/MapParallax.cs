using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Moves a layer by a share of the main camera's way, so that it seems farther off.</summary>
public sealed class MapParallax : Behaviour
{
    /// <summary>With the camera here, the layer is at the world's origin.</summary>
    public Vector3 OriginPos = new(20, 20, 0);

    /// <summary>The share, along all three axes.</summary>
    public float factorX = 0.2f;

    private Transform? target;
    private Vector3 lastTargetPosition;

    protected override void OnStart()
    {
        target = Camera.Main?.Transform;
        if (target)
            Follow();
    }

    protected override void OnUpdate()
    {
        if (target && target!.Position != lastTargetPosition)
            Follow();
    }

    private void Follow()
    {
        lastTargetPosition = target!.Position;
        Transform.Position = (lastTargetPosition - OriginPos) * factorX;
    }
}
