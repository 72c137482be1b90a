using System.Numerics;
using Stage;

namespace Builder.Levels;

/// <summary>A round rise of the ground, or a hollow where its height is below 0.</summary>
internal readonly record struct Hill(Vector2 Middle, float Radius, float Height)
{
    public float HeightAt(Vector2 place) => Height * Smoothing.Step(1 - Vector2.Distance(place, Middle) / Radius);
}
