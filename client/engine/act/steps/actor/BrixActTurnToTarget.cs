using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Turns the actor to the first target, or without one to the act's target position.</summary>
[ActTypeName(ActType.TurnToTarget), DisplayName("Turn to the target")]
public sealed class BrixActTurnToTarget : BrixActComponent
{
    private const float TooNear = 0.01f;

    /// <summary>Seconds for the turn of an actor who turns smoothly; with 0 or less he turns at once.</summary>
    public float TotalTime { get; set; }

    /// <summary>Whether he keeps facing it.</summary>
    public bool Continuous { get; set; }

    public override ActType ActType => ActType.TurnToTarget;

    public override void Update()
    {
        if (Continuous)
            OnTrigger();
    }

    protected override void OnTrigger()
    {
        if (EntityAct.MainTarget is null && EntityAct.TargetPos == Vector3.Zero)
            return;

        var way = ((EntityAct.MainTarget?.Position ?? EntityAct.TargetPos) - Entity.Position).Flat();
        if (way.Length() <= TooNear)
            return;

        if (Entity is BrixActorEntity { RotateSmooth: true } actor && TotalTime > 0)
            actor.StartSmoothRotation(Rotations.Look(way), TotalTime);
        else
            Entity.Orientation = way.Unit();
    }
}
