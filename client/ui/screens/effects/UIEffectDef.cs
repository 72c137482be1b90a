using Stage;

namespace BrixGame;

/// <summary>Marks an object that comes into view without any effect.</summary>
public class UIEffectDef : Behaviour;
