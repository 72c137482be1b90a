using Stage;

namespace Tests.Playing;

/// <summary>The game as a play has it: in its window, frame by frame.</summary>
internal sealed class PlaySession : IDisposable
{
    private readonly SdlWindow window = new("Farm");

    /// <param name="data">Where player and peers keep their data; null for an empty place of its own.</param>
    /// <param name="isTestScene">The play opens a test scene at once: the game itself is not needed.</param>
    public PlaySession(string? data, bool isTestScene)
    {
        Time.Clock = new SteadyClock();
        Loop = new GameLoop(window);
    }

    public GameLoop Loop { get; private set; }

    public void Frame() => Loop.Frame();

    public void SetSpeed(float factor)
    {
        if (Time.Clock is SteadyClock clock)
            clock.Speed = factor;
    }

    /// <summary>Replaces the game by a test scene.</summary>
    public void Open(PlayLine line)
    {
        var scene = typeof(ITestScene).Assembly.GetTypes().FirstOrDefault(type =>
            type.IsAssignableTo(typeof(ITestScene)) && !type.IsInterface && type.Name.Equals(line.Words[0], StringComparison.OrdinalIgnoreCase));
        if (scene is null)
            throw line.Fault("there is no such scene");
        Scenes.Open(scene.Name, SceneLoadMode.Single);
        ((ITestScene)Activator.CreateInstance(scene)!).Open(Loop);
        Frame();
    }

    public void Dispose() => window.Dispose();
}
