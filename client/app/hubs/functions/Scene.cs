using Utils;

namespace BrixGame.Functions;

/// <summary>Scene changes.</summary>
[ForScripts]
public static class Scene
{
    public static SafeAction<string> SwichtScene;
    public static SafeAction SetCameraTimeScale;
}
