namespace BrixGame;

/// <summary>The player is badly hurt: the edges of the view turn red.</summary>
public sealed class LowHp() : SharedImageEffect("Brix/ImageEffect/LowHP");
