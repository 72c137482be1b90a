using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A camera that flies while the right button is held: the mouse turns it, W A S D move it, Q and E take it down and up.</summary>
[ForScripts]
public sealed class SceneBehCamera : Behaviour
{
    private static readonly (Key Key, Vector3 Way)[] keys =
    [
        (Key.W, Vector3.UnitZ), (Key.S, -Vector3.UnitZ), (Key.A, -Vector3.UnitX), (Key.D, Vector3.UnitX), (Key.Q, -Vector3.UnitY), (Key.E, Vector3.UnitY),
    ];

    /// <summary>Units a second.</summary>
    public float speed = 10;

    /// <summary>Degrees a second.</summary>
    public float angleSpeed = 30;

    protected override void OnUpdate()
    {
        if (!Input.IsMouseDown(1))
            return;

        Transform.Turn(Vector3.UnitX * (-Input.Axis("Mouse Y") * angleSpeed * Time.Delta));
        Transform.Turn(Vector3.UnitY * (Input.Axis("Mouse X") * angleSpeed * Time.Delta), inWorld: true);
        foreach (var (key, way) in keys)
        {
            if (Input.IsDown(key))
                Transform.Move(way * speed * Time.Delta);
        }
    }
}
