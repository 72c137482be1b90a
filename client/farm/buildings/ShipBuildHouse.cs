namespace BrixGame;

/// <summary>The harbour with its ship.</summary>
public class ShipBuildHouse : Building;
