namespace BrixGame;

/// <summary>Lets what is bright shine a little beyond its edge.</summary>
public sealed class FastBloom() : ShaderImageEffect("Hidden/FastBloom");
