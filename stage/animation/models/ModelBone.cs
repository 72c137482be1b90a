using System.Numerics;

namespace Stage;

/// <summary>A bone of a <see cref="Model"/> as it stands at rest within its parent.</summary>
/// <param name="Parent">The parent's number, always lower than the bone's own; -1 for none.</param>
/// <param name="Euler">Degrees.</param>
public readonly record struct ModelBone(string Name, int Parent, Vector3 Position, Vector3 Euler);
