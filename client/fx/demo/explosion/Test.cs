using Stage;

namespace BrixGame;

/// <summary>Shatters an object of its scene on request.</summary>
[ForScripts]
public sealed class Test : Component
{
    public SceneObject? obj;

    public void ToTest() => ShatterLogic.ToShatter(obj);
}
