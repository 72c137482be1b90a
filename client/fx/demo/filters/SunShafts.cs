namespace BrixGame;

/// <summary>Draws what is bright into rays, away from a sun beyond the upper left corner.</summary>
public sealed class SunShafts() : ShaderImageEffect("Hidden/SunShafts");
