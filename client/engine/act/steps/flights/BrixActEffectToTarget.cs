using Stage;

namespace BrixEngine.Implement;

/// <summary>Flies an effect from the actor to every target, up to the first one that is not loaded.</summary>
[ActTypeName(ActType.EffectToTarget), DisplayName("Flight to the targets")]
public sealed class BrixActEffectToTarget : BrixActThrowStep
{
    [DisplayName("To"), JsonField(JsonFieldTypes.BindPoint)]
    public string TargetAttachNode { get; set; } = "";

    /// <summary>How far it swerves to the right, as a share of the distance.</summary>
    public float HorizontalRatio { get; set; }

    public override ActType ActType => ActType.EffectToTarget;

    protected override void OnTrigger()
    {
        foreach (var target in EntityAct.TargetList)
        {
            if (target is not { ResStatus: ResStatus.OK })
                return;

            if (FindBindPoint(target, TargetAttachNode) is not { } to)
                continue;

            var from = Entity.GetBindPoint(SenderAttachNode);
            if (from is null)
                Log.Error($"{EntityAct.ActName}: {Entity.Name} GetBindPoint failed {SenderAttachNode}");

            var flight = NewFlight(Entity.Position, target.Position);
            flight.HorizontalRatio = HorizontalRatio;
            Launch(Entity, flight, from?.Position ?? default, to.Position);
        }
    }
}
