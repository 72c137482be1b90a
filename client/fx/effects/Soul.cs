namespace BrixGame;

/// <summary>The world as a ghost sees it.</summary>
public sealed class Soul() : MaterialEffect("Brix/ImageEffect/Soul");
