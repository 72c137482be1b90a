namespace BrixEngine.Implement;

/// <summary>Slides the first target to the act's target position. At the step's end it stays where it has got to.</summary>
[ActTypeName(ActType.MoveTargetToPos), DisplayName("Push the target")]
public sealed class BrixActMoveTargetToPos : BrixActComponent
{
    private BrixEntityMoveToDirect? move;

    /// <summary>In seconds.</summary>
    public float MoveTime { get; set; }

    public override ActType ActType => ActType.MoveTargetToPos;

    public override void Pause() => move?.Pause();

    public override void Restart() => move?.Restart();

    protected override void OnTrigger()
    {
        if (EntityAct.MainTarget is not { } target)
            return;

        move = target.AddComponent<BrixEntityMoveToDirect>();
        (move.MaxTime, move.StartPos, move.EndPos) = (MoveTime, target.Position, EntityAct.TargetPos);
    }

    protected override void OnEnd()
    {
        move?.StopMove();
        move = null;
    }
}
