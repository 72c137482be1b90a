using Stage;

namespace BrixGame;

/// <summary>Pictures by the keys that stand for them in texts.</summary>
public class ImageFont : Behaviour;
