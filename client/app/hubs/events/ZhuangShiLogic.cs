using System.Numerics;
using Utils;

namespace BrixGame.Events;

/// <summary>The decoration pop-up of a building.</summary>
[ForScripts]
public static class ZhuangShiLogic
{
    [NativeOnly] public static SafeAction<Vector3> SynchronizePosition;
    public static SafeAction HideZhuangShiUI;
}
