namespace Stage;

/// <summary>A point of a <see cref="Curve"/>, with its slopes on both sides in units a second.</summary>
[TemplateRecord]
public readonly record struct Keyframe(float Time, float Value, float InTangent = 0, float OutTangent = 0);
