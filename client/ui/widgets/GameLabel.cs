namespace BrixGame;

/// <summary>A plain label.</summary>
[ForScripts]
public class GameLabel : GameTextComponent;
