using Utils;

namespace BrixGame;

/// <summary>Connects the touches with the host, once it has answered for the first time.</summary>
public sealed class PlatformAgent : Singleton<PlatformAgent>
{
    public static void Init() => AndroidTouchAgent.Init();
}
