using System.Numerics;
using Utils;

namespace BrixGame.Events;

/// <summary>Sowing a plot.</summary>
[ForScripts]
public static class Sowing
{
    /// <summary>A plot that can be sown was tapped.</summary>
    public static SafeAction<BrixGame.Building> EntrySowingMod;

    public static SafeAction ExitSowingMod;

    /// <summary>The sowing page takes the handlers when it is made: later ones are not called.</summary>
    public static SafeAction<Vector3, Vector3> CheckSowingDrag;

    /// <summary>The sowing page takes the handlers when it is made: later ones are not called.</summary>
    public static SafeAction<object?> SetSowingSeed;
}
