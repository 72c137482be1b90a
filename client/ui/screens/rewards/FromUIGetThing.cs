namespace BrixGame;

/// <summary>An item that flies off from a place on a screen.</summary>
public class FromUIGetThing : FromBuldindGetThing;
