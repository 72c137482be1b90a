using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Moves its object to and fro along an axis, as far to each side as the radius.</summary>
public sealed class BuildingUpDown : Behaviour
{
    public float radius = 2;

    /// <summary>Units a second.</summary>
    public float speed = 1;

    public Vector3 axis = Vector3.UnitZ;

    private float curRadius;
    private float dir = 1;
    private Vector3 oriPos;

    protected override void OnStart() => (axis, oriPos) = (axis.Unit(), Transform.Position);

    protected override void OnUpdate()
    {
        curRadius += Time.Delta * speed * dir;
        if (curRadius * dir > radius)
            (curRadius, dir) = (radius * dir, -dir);

        Transform.Position = oriPos + axis.Unit() * curRadius;
    }
}
