using System.Numerics;

namespace Builder.Figures;

/// <summary>A triangle as light sees it: a corner and two edges, and at each corner the direction that it faces and its colour (linear).</summary>
internal readonly record struct Triangle(Vector3 A, Vector3 AB, Vector3 AC, Vector3 NormalA, Vector3 NormalB, Vector3 NormalC, Vector3 ColorA, Vector3 ColorB, Vector3 ColorC)
{
    public Vector3 Middle => A + (AB + AC) / 3;

    public Vector3 Normal(float u, float v) => Vector3.Normalize(NormalA * (1 - u - v) + NormalB * u + NormalC * v);

    public Vector3 Color(float u, float v) => ColorA * (1 - u - v) + ColorB * u + ColorC * v;
}
