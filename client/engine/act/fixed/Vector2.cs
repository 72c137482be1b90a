namespace IM;

/// <summary>A point of the plane in fixed-point numbers.</summary>
public record struct Vector2(fNumber X, fNumber Y)
{
    public static Vector2 Zero => default;
}
