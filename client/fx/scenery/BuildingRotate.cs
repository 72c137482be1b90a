using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Spins its object about an axis of its own.</summary>
public sealed class BuildingRotate : Behaviour
{
    public Vector3 axis = Vector3.UnitZ;

    /// <summary>Degrees a second.</summary>
    public float speed = 10;

    protected override void OnUpdate() => Transform.LocalRotation *= Rotations.About(axis, speed * Time.Delta);
}
