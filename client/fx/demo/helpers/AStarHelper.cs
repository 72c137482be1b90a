using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Outlines the square of a path grid in the debug view.</summary>
public sealed class AStarHelper : Behaviour
{
    private static readonly Color magenta = new(1, 0, 1);

    private bool center;
    private float length = 30;

    public static bool show { get; set; } = true;

    /// <summary>Whether its object is the middle of the square; else it is the far left corner.</summary>
    public bool Center { get => center; set => center = value; }

    public float Length { get => length; set => length = value; }

    protected override void OnUpdate()
    {
        if (!show || !DebugView.IsOn)
            return;

        var middle = Transform.Position + (center ? Vector3.Zero : new Vector3(length / 2, 0, -length / 2));
        var corner = new Vector3(length / 2, 0, length / 2);
        for (var side = 0; side < 4; side++)
        {
            var next = new Vector3(corner.Z, 0, -corner.X);
            DebugView.DrawLine(middle + corner, middle + next, magenta);
            corner = next;
        }
    }
}
