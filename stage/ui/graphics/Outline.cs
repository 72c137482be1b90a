using System.Numerics;

namespace Stage;

/// <summary>Surrounds the object's graphics with an even line; <see cref="Shadow.Distance"/> is its width.</summary>
public sealed class Outline : Shadow
{
    public Outline() => Distance = new Vector2(2);

    public override void Modify(MeshBuilder mesh)
    {
        var (x, y) = (Distance.X, Distance.Y);
        // An eighth of a turn between two copies leaves no visible corners.
        var (dx, dy) = (x * 0.7071f, y * 0.7071f);
        AddBehind(mesh, [new(x, 0), new(dx, dy), new(0, y), new(-dx, dy), new(-x, 0), new(-dx, -dy), new(0, -y), new(dx, -dy)]);
    }
}
