namespace BrixGame;

/// <summary>What a touch event tells its listeners. They read it during the call only.</summary>
public class TouchGesture;
