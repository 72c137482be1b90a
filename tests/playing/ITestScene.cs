using Stage;

namespace Tests.Playing;

/// <summary>A scene made for tests and pictures alone. The play command <c>open NAME</c> finds it by its class name.</summary>
internal interface ITestScene
{
    /// <summary>Builds the scene; the old one is gone.</summary>
    void Open(GameLoop loop);
}
