namespace BrixGame;

/// <summary>The world as a ghost sees it.</summary>
public sealed class Soul() : ShaderImageEffect("Brix/ImageEffect/Soul");
