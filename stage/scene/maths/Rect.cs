using System.Numerics;

namespace Stage;

/// <summary>A rectangle with its lower left corner and its size.</summary>
public readonly record struct Rect(Vector2 Min, Vector2 Size)
{
    public Rect(float x, float y, float width, float height) : this(new Vector2(x, y), new Vector2(width, height)) { }

    public float MinX => Min.X;

    public float MinY => Min.Y;

    public float MaxX => Min.X + Size.X;

    public float MaxY => Min.Y + Size.Y;

    public float Width => Size.X;

    public float Height => Size.Y;

    public Vector2 Max => Min + Size;

    public Vector2 Center => Min + Size / 2;

    public bool Contains(Vector2 point) => point.X >= MinX && point.X <= MaxX && point.Y >= MinY && point.Y <= MaxY;

    public bool Overlaps(Rect other) => other.MaxX > MinX && other.MinX < MaxX && other.MaxY > MinY && other.MinY < MaxY;

    /// <summary>What both have in common; empty when they do not touch.</summary>
    public Rect Clip(Rect other)
    {
        var min = Vector2.Max(Min, other.Min);
        return new Rect(min, Vector2.Max(Vector2.Min(Max, other.Max) - min, Vector2.Zero));
    }
}
