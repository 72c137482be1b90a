namespace BrixGame;

/// <summary>The world as a ghost sees it.</summary>
public sealed class Soul() : SharedImageEffect("Brix/ImageEffect/Soul");
