using System.Numerics;
using Stage;

namespace Builder.Levels;

/// <summary>One tree, stone or flower where it stands.</summary>
/// <param name="Turn">Degrees about the vertical.</param>
internal sealed record Thing(Planting Planting, Vector3 Position, float Turn, float Scale)
{
    /// <summary>What is higher than this is in nobody's way.</summary>
    private const float Headroom = 1.1f;

    private const int Sides = 8;

    public Vector2 Place => new(Position.X, Position.Z);

    public Matrix4x4 ToWorld => Matrix4x4.CreateScale(Scale) * Matrix4x4.CreateFromQuaternion(Rotations.FromEuler(0, Turn, 0)) * Matrix4x4.CreateTranslation(Position);

    /// <summary>The smallest outline of eight sides, turned as the thing is, around what a walker would bump into.</summary>
    public Area? FootprintOf(Mesh mesh)
    {
        var low = mesh.Vertices.Where(vertex => vertex.Y * Scale < Headroom).Select(static vertex => new Vector2(vertex.X, vertex.Z)).ToList();
        if (low.Count == 0)
            return null;
        var directions = Enumerable.Range(0, Sides + 1).Select(static side => new Vector2(MathF.Cos(side * MathF.Tau / Sides), MathF.Sin(side * MathF.Tau / Sides))).ToList();
        var reaches = directions.ConvertAll(direction => low.Max(point => Vector2.Dot(point, direction)));
        var toWorld = ToWorld;
        return new Area([.. Enumerable.Range(0, Sides).Select(Corner)]);

        Vector2 Corner(int side)
        {
            var (a, b) = (directions[side], directions[side + 1]);
            var corner = new Vector2(reaches[side] * b.Y - reaches[side + 1] * a.Y, reaches[side + 1] * a.X - reaches[side] * b.X) / Vector2.Cross(a, b);
            var world = Vector3.Transform(new Vector3(corner.X, 0, corner.Y), toWorld);
            return new Vector2(world.X, world.Z);
        }
    }
}
