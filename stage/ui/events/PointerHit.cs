using System.Numerics;

namespace Stage;

/// <summary>What lies on top at a place of the screen.</summary>
/// <param name="Point">The place in the graphic's own space.</param>
public readonly record struct PointerHit(Graphic Graphic, Canvas Canvas, Camera Camera, Vector2 Point);
