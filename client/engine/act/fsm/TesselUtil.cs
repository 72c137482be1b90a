using BrixGame;
using Stage;

namespace Tessel;

/// <summary>What the machines ask of the scripts.</summary>
[ForScripts]
public static class TesselUtil
{
    /// <summary>Plays an effect. Arguments: its name, where, for how many seconds.</summary>
    public static Action<string, Transform, float>? TesselPlayParticleAct;
}
