using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Spins its object about one of its three axes, in the fixed steps.</summary>
public sealed class SceneThingRotate : Behaviour
{
    /// <summary>Counts until the first step.</summary>
    public RotateDir rotateDir = RotateDir.Y;

    /// <summary>Degrees a second.</summary>
    public float Speed = 15;

    private Vector3 dir;

    public enum RotateDir
    {
        X,
        Y,
        Z,
    }

    protected override void OnFixedUpdate()
    {
        if (dir == Vector3.Zero)
            dir = dir.WithElement((int)rotateDir, 1);

        Transform.LocalRotation *= Rotations.About(dir, Speed * Time.FixedDelta);
    }
}
