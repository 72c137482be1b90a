namespace BrixGame;

/// <summary>The base of the widgets.</summary>
public class GameUIComponent;
