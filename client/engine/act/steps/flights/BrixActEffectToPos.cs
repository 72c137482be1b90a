namespace BrixEngine.Implement;

/// <summary>Flies an effect from the actor to the act's target position.</summary>
[ActTypeName(ActType.EffectToPos), DisplayName("Flight to the target position")]
public sealed class BrixActEffectToPos : BrixActThrowStep
{
    /// <summary>Whether it ends as high as it starts.</summary>
    public bool KeepHeight { get; set; }

    public override ActType ActType => ActType.EffectToPos;

    protected override void OnTrigger()
    {
        if (FindBindPoint(Entity, SenderAttachNode) is not { Position: var from })
            return;

        var to = KeepHeight ? EntityAct.TargetPos with { Y = from.Y } : EntityAct.TargetPos;
        Launch(Entity, NewFlight(from, to), from, to);
    }
}
