/*
 * Launches, at the trigger, one flight at each target that is loaded and has the bind point, from
 * a random spot mDistance away at the height of that point.
 */
using System.Numerics;

namespace BrixEngine.Implement;

/// <summary>Flies an effect at every target, level and from any side.</summary>
[ActTypeName(ActType.EffectRandomToTarget), DisplayName("Flight from any side")]
public sealed class BrixActEffectRandomDirToTarget : BrixActFlightStep
{
    private const float mDistance = 5;

    public BrixActEffectRandomDirToTarget() => Time = 0.15f;

    [DisplayName("To"), JsonField(JsonFieldTypes.BindPoint)]
    public string TargetAttachNode { get; set; } = "t_chesthit";

    public override ActType ActType => ActType.EffectRandomToTarget;

    public override void PreLoad() => WarmUp(EffectName, LoadPriority.Default);

    protected override void OnTrigger()
    {
        foreach (var target in EntityAct.TargetList)
        {
            if (target is not { ResStatus: ResStatus.OK } || FindBindPoint(target, TargetAttachNode) is not { Position: var to })
                continue;

            var side = new Vector3(Random.Shared.Next(-100, 100), 0, Random.Shared.Next(-100, 100));
            // Both draws can be 0, which has no direction to normalize, so UnitX stands in. A side
            // of (30, 0, 40) becomes (0.6, 0, 0.8), and the flight starts 3 units off in x and 4
            // in z.
            var from = to + mDistance * (side == Vector3.Zero ? Vector3.UnitX : Vector3.Normalize(side));
            Launch(target, new BrixEntityEffectMove { MaxTime = Time }, from, to);
        }
    }
}
