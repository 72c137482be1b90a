namespace BrixGame;

/// <summary>A plain label.</summary>
public class GameLabel : GameTextComponent;
