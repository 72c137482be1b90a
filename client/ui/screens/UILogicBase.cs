namespace BrixGame;

/// <summary>The logic of one screen.</summary>
public class UILogicBase;
