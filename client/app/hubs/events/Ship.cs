/*
 * Static hooks for the harbour's ship: its departure, finish progress and help animation.
 */
using Utils;

namespace BrixGame.Events;

/// <summary>The harbour's ship.</summary>
[ForScripts]
public static class Ship
{
    /// <summary>
    /// Passes the ship house, whereas RemoveListener passes nothing; scripts can reach only the
    /// latter.
    /// </summary>
    [NativeOnly] public static SafeAction<ShipBuildHouse> AddListener;
    public static SafeAction RemoveListener;
    public static SafeAction ShipGoAway;
    public static SafeAction<float> OnActUpdateShipFinishProgress;
    public static SafeAction<bool> ShowShipHelpAni;
}
