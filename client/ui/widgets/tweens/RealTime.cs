using Stage;

namespace BrixGame;

/// <summary>The clock that the game's time scale does not touch, in seconds.</summary>
public sealed class RealTime : Behaviour
{
    public static float deltaTime => Time.UnscaledDelta;

    public static float time => (float)Time.UnscaledNow;
}
