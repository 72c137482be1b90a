using System.Numerics;

namespace Stage;

/// <summary>A point of a <see cref="VectorCurve"/>, with its slopes on both sides in units a second.</summary>
public readonly record struct VectorKey(float Time, Vector3 Value, Vector3 InTangent, Vector3 OutTangent);
