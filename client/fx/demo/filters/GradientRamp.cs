namespace BrixGame;

/// <summary>Paints the picture by its brightness alone, from plum over terracotta to cream.</summary>
public sealed class GradientRamp() : ShaderImageEffect("Hidden/GradientRamp");
