namespace BrixGame;

/// <summary>
/// The program that hosts the game and holds the publisher's SDK. It is called by method names, and answers later with
/// texts to the component of "PlatformListener" that listens for them.
/// </summary>
public interface IHostActivity
{
    void Call(string method, params ReadOnlySpan<object?> arguments);

    float CallFloat(string method, int argument);
}
