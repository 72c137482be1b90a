namespace BrixGame;

/// <summary>What the speed-up page shows and does.</summary>
public class CommonSpeedUpConfig;
