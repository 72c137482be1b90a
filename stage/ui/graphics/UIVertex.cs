using System.Numerics;

namespace Stage;

/// <summary>A corner of a UI graphic, in the graphic's own space.</summary>
public record struct UIVertex(Vector3 Position, Color32 Color, Vector2 Uv);
