namespace Tessel.Actions;

/// <summary>Asks the scripts for an effect at the object.</summary>
public sealed class Particle : StateAction
{
    private const float Seconds = 2;

    public FsmString pName = "";

    public override void OnEnter()
    {
        if (Player?.Transform is { } place)
            TesselUtil.TesselPlayParticleAct?.Invoke(pName, place, Seconds);
    }
}
