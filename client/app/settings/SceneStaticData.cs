using Stage;

namespace BrixGame;

/// <summary>What the scripts tell about the farm's scene once it stands.</summary>
[ForScripts]
public static class SceneStaticData
{
    public static bool NeedCheckAreaUnlock;
    public static int UnLockBLevel;

    /// <summary>The camera that shows the farm.</summary>
    public static Camera? MainCamera { get; set; }

    /// <summary>The point that the farm's camera follows.</summary>
    public static Transform? HeroTran { get; set; }
}
