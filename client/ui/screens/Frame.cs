namespace BrixGame;

/// <summary>The window of one screen.</summary>
public class Frame;
