using Stage;

namespace BrixGame;

/// <summary>Marks the water of a scene for the tools.</summary>
public sealed class WaterHelper : Component;
