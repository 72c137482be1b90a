using Stage;

namespace BrixGame;

/// <summary>Base of the effects with which an object comes into view.</summary>
public class UIEffect : Behaviour;
