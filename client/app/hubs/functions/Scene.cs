using Utils;

namespace BrixGame.Functions;

/// <summary>Scene changes.</summary>
[ForScripts]
public static class Scene
{
    /// <summary>Goes to the walk-about level of that name, or with "Farm" home again.</summary>
    public static SafeAction<string> SwichtScene;

    public static SafeAction SetCameraTimeScale;
}
