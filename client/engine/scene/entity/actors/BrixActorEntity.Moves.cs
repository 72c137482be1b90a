/*
 * Holds the settings for walking and turning and passes orders to the components that carry them
 * out. The walker, added by the constructor, does steered and planned moves; MoveStraightByTime
 * adds separate glides; a rotation component does smooth turns. Stopping, pausing and restarting
 * therefore address both the walker and the glides. Moves with a goal go through Planned, which
 * also notes that the actor is not being steered.
 */
using System.Numerics;
using BrixEngine.Implement;

namespace BrixEngine;

// How the actor walks and turns: its settings, and the way to the components that do it.
public sealed partial class BrixActorEntity
{
    /// <summary>Ground to walk on, water, doors and jumps.</summary>
    private int mMotionAilityFlags = 15;
    /// <summary>
    /// Tells what the last order was and is not reset when the move ends, which is why
    /// IsPathfinding also asks IsMoving.
    /// </summary>
    private bool isPathfinding;

    public bool ClientDetour { get; set; }

    public bool RotateUpVector { get; set; }

    public bool RotateSmooth { get; set; }

    public bool MoveSmooth { get; set; }

    public float RotationSpeed { get; set; } = 0.3f;

    public bool IsRotationSpeedUniform { get; set; } = true;

    public bool AffectGrass { get; set; }

    public float DefaultMoveSpeed { get; set; } = EngineDelegateCore.DefaultMoveSpeed;

    public float MoveSpeed
    {
        get;
        set
        {
            // SetClipSpeed divides this by DefaultMoveSpeed, so 0 would freeze the move clip. It
            // is logged and the old speed stays.
            if (value == 0)
            {
                Stage.Log.Error("移动速度不能为0！");
                return;
            }

            if (value == field)
                return;

            field = value;
            // The field is already set here, because SetClipSpeed reads MoveSpeed to work out the
            // new pace of the running clip.
            if (IsMoving)
                SetClipSpeed(GetAniName(MoveAnimation));
        }
    } = EngineDelegateCore.DefaultMoveSpeed;

    public Action<Vector3, Vector3>? OnUserMoveTo { get; set; }

    public Action? OnUserStopMove { get; set; }

    public Action<IEntity>? OnCollision { get; set; }

    public bool IsMoving => Walker is { IsMoving: true };

    public bool IsPathfinding => isPathfinding && IsMoving;

    public bool IsRotateSmoothing => RotateSmooth && Turner is { IsBegin: true };

    /// <summary>
    /// The turner cannot be null in the first case, since IsRotateSmoothing is true only if there
    /// is one. With RotateSmooth off, the present rotation is returned even during a turn.
    /// </summary>
    public Quaternion RealRotation => IsRotateSmoothing ? Turner!.Target : Rotation;

    /// <summary>None once the actor is destroyed.</summary>
    private BrixEntityMoveTo? Walker => GetComponent<BrixEntityMoveTo>();

    private BrixEntityRotation? Turner => GetComponent<BrixEntityRotation>();

    public void SetMoveFlags(int flag) => mMotionAilityFlags = flag;

    public int GetMotionAilityFlags() => mMotionAilityFlags;

    public void MoveDir(float degree)
    {
        isPathfinding = false;
        Walker?.MoveDir(degree, shift: 0);
    }

    /// <summary>
    /// Without a walker the answer is a new, empty list, and onReach is dropped.
    /// </summary>
    public List<Vector3> MoveTo(float x, float y, Action? onReach = null) => Planned()?.MoveTo(x, y, onReach) ?? [];

    public List<Vector3> MoveTo(Vector3 pos, Action? onReach = null) => Planned()?.MoveTo(pos, onReach, dis: 0) ?? [];

    public void MoveTo(List<Vector3> path, Action? onReach = null) => Planned()?.MoveTo(path, onReach);

    public List<Vector3> MoveClose(Vector3 pos, Action? onClose, float dis) => Planned()?.MoveClose(pos, onClose, dis) ?? [];

    public void MoveStraight(Vector3 end, float speed, bool keeFace = false, bool keepAni = false, Action? onReach = null) =>
        Planned()?.MoveStraight(end, speed, keeFace, keepAni, onReach);

    public void MoveStraightByTime(Vector3 end, float time, bool keepface = false, bool keepAni = false)
    {
        isPathfinding = true;
        // Every call adds a glide of its own from the present position, so the methods below loop
        // over several.
        AddComponent(new BrixEntityMoveToDirect { StartPos = Position, EndPos = end, MaxTime = time });
    }

    public void ResetRotation() => Walker?.ResetRotation();

    public void StopMove()
    {
        Walker?.StopMove();
        foreach (var glide in GetComponents<BrixEntityMoveToDirect>())
            glide.StopMove();
    }

    public void PauseMove()
    {
        Walker?.PauseMove();
        foreach (var glide in GetComponents<BrixEntityMoveToDirect>())
            glide.Pause();
    }

    public void RestartMove()
    {
        Walker?.RestartMove();
        foreach (var glide in GetComponents<BrixEntityMoveToDirect>())
            glide.Restart();
    }

    public void InterruptRotation(Quaternion target)
    {
        // The turn is interrupted first, so that it does not carry on from the rotation set next.
        Turner?.InterruptRotation();
        Rotation = target;
    }

    /// <summary>Turns to the target; with a speed below 0, at the actor's own <see cref="RotationSpeed"/>.</summary>
    public void StartSmoothRotation(Quaternion target, float rotationSpeed = -1)
    {
        var turner = Add<BrixEntityRotation>(this);
        turner.IsRotationSpeedUniform = IsRotationSpeedUniform;
        // Only a negative speed is replaced: -1 becomes RotationSpeed, while 0 is passed on as it
        // is.
        turner.StartRotation(target, rotationSpeed < 0 ? RotationSpeed : rotationSpeed);
    }

    /// <summary>Ends a smooth turn at its target.</summary>
    public void AbortSmoothRotation() => Turner?.Abort();

    /// <summary>The walker, for a move that has a goal.</summary>
    private BrixEntityMoveTo? Planned()
    {
        // Set even when there is no walker; IsPathfinding still answers false then, as nothing
        // moves.
        isPathfinding = true;
        return Walker;
    }
}
