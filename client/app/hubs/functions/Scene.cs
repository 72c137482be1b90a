using Utils;

namespace BrixGame.Functions;

/// <summary>Scene changes.</summary>
[ForScripts]
public static class Scene
{
    /// <summary>Goes to the walk-about level of that name, or with "Farm" home again.</summary>
    public static SafeAction<string> SwichtScene;

    /// <summary>A developer's order to the level that the player is in: a word and what follows it, such as "shadow fake".</summary>
    public static SafeAction<string> OrderLevel;

    public static SafeAction SetCameraTimeScale;
}
