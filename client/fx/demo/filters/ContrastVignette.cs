namespace BrixGame;

/// <summary>Sharpens the middle of the picture and darkens its corners.</summary>
public sealed class ContrastVignette() : ShaderImageEffect("Hidden/ContrastVignette");
