using System.Numerics;

namespace Builder.Figures;

/// <summary>A triangle as light sees it: a corner and two edges, and at each corner the direction that it faces and its colour (linear).</summary>
internal readonly record struct Triangle(Vector3 A, Vector3 AB, Vector3 AC, Vector3 NormalA, Vector3 NormalB, Vector3 NormalC, Vector3 ColorA, Vector3 ColorB, Vector3 ColorC)
{
    public Vector3 Middle => A + (AB + AC) / 3;

    public Vector3 Normal(float u, float v) => Vector3.Normalize(NormalA * (1 - u - v) + NormalB * u + NormalC * v);

    public Vector3 Color(float u, float v) => ColorA * (1 - u - v) + ColorB * u + ColorC * v;

    public bool Meets(Vector3 origin, Vector3 direction, float reach, out float distance, out float u, out float v)
    {
        (distance, u, v) = (0, 0, 0);
        var p = Vector3.Cross(direction, AC);
        var area = Vector3.Dot(AB, p);
        if (area == 0)
            return false;
        var scale = 1 / area;
        var from = origin - A;
        u = Vector3.Dot(from, p) * scale;
        if (u < -1e-6f || u > 1 + 1e-6f)
            return false;
        var q = Vector3.Cross(from, AB);
        v = Vector3.Dot(direction, q) * scale;
        if (v < -1e-6f || u + v > 1 + 1e-6f)
            return false;
        distance = Vector3.Dot(AC, q) * scale;
        return distance > 1e-4f && distance < reach;
    }
}
