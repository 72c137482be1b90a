namespace BrixGame;

/// <summary>A building on the farm.</summary>
public class Building;
