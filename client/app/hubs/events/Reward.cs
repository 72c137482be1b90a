using System.Numerics;
using Utils;

namespace BrixGame.Events;

/// <summary>Harvesting a plot.</summary>
[ForScripts]
public static class Reward
{
    /// <summary>A plot whose crop is ripe was tapped.</summary>
    public static SafeAction<BrixGame.Building> EntryRewardMod;

    public static SafeAction ExitRewardMod;

    /// <summary>The sowing page takes the handlers when it is made: later ones are not called.</summary>
    public static SafeAction<Vector3, Vector3> CheckRewardDrag;

    public static SafeAction<BrixGame.Building> RewardingCropMature;
}
