namespace BrixGame;

/// <summary>Describes one widget that follows a world object.</summary>
public struct HeadUIConfig;
