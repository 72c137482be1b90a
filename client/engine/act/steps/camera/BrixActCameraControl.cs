using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Gives the scene rig another orbit and focus for a moment, perhaps in slow motion. A value of 0 leaves that one as it is.</summary>
/// <remarks>Its times are on the act's clock, not counted from the trigger.</remarks>
[ActTypeName(ActType.CameraControl), DisplayName("Move the camera")]
public sealed class BrixActCameraControl : BrixActComponent
{
    private const float SlowMotion = 0.2f;
    private const float FocusTime = 0.5f;

    private readonly FoundValue<View> oriView = new("view");
    private readonly FoundValue<IEntity?> oriLookAt = new("focus");
    private CameraControl? cacheCameraControl;
    private Entity? middle;
    private bool initialized;
    private float lifeTime;

    /// <summary>Whether it plays only when the hero acts.</summary>
    public bool SelfActive { get; set; }

    public float Radius { get; set; }

    public float Y { get; set; }

    /// <summary>In degrees.</summary>
    public float Angle { get; set; }

    public float HeightOffset { get; set; }

    /// <summary>Whether the angle counts from where the actor faces, towards the side from which the camera comes.</summary>
    public bool AngleIsRelative { get; set; }

    /// <summary>Whether a relative angle is always taken off.</summary>
    public bool OnlyInverse { get; set; }

    public bool FocusSelf { get; set; }

    public bool FocusTarget { get; set; }

    /// <summary>Whether the camera looks at the point between the actor and his target.</summary>
    public bool FocusMiddle { get; set; }

    public float Fov { get; set; }

    public bool InstantChange { get; set; }

    public float MoveTime { get; set; } = 0.5f;

    /// <summary>How long the change is held after the move; with 0 until the act ends, and without slow motion.</summary>
    public float RevertTime { get; set; }

    public float SlowStart { get; set; }

    public float SlowEnd { get; set; }

    /// <summary>Whether the camera goes back at the step's end: smoothly after its own time, at once when the act cuts it short.</summary>
    public bool RestoreToOriginal { get; set; }

    public float RestoreTime { get; set; }

    /// <summary>Whether it goes back to where it was when the act began, instead of at the trigger.</summary>
    public bool StartGetOriValue { get; set; }

    /// <summary>Whether it always goes back smoothly; with an instant change the rig also stops whatever it did.</summary>
    public bool StopRestoreToOriginal { get; set; }

    public override ActType ActType => ActType.CameraControl;

    private static IBrixCamera Camera => BrixRoot.BrixCamera;

    private bool IsForActor => !SelfActive || IsHero;

    public void SaveOriValue()
    {
        cacheCameraControl = Camera.GetCameraControl();
        if (cacheCameraControl is not { } rig)
            return;

        // A camera that is still on its way back from the last act belongs where that way ends.
        var (radius, height, angle) = rig.RestingOrbit;
        var isFollowing = rig.CurCameraBehaviourType == ECameraBehaviourType.EFollow;

        // A following rig tells its height without the lift of the eye, but takes it with: each act would sink the camera by that.
        height += isFollowing ? FollowTarget.VirtualPosOffset.Y : 0;
        oriView.Keep(rig, new View(radius, height, angle, rig.RestingFov, Camera.Offset, isFollowing));
    }

    public override void Start()
    {
        base.Start();
        if (StartGetOriValue && IsForActor)
            SaveOriValue();
    }

    public override void Update()
    {
        lifeTime = LocalTime;
        if (SlowEnd > 0 && LocalTime > SlowStart)
            Time.Scale = LocalTime < SlowEnd ? SlowMotion : 1;

        LifeOver |= LocalTime > MathF.Max(MoveTime + RevertTime, SlowEnd);
    }

    protected override void OnTrigger()
    {
        if (!StartGetOriValue && IsForActor)
            SaveOriValue();

        initialized = cacheCameraControl && IsForActor;
        Enable = initialized && RevertTime > float.Epsilon;
        if (!initialized)
            return;

        if (InstantChange && StopRestoreToOriginal)
            cacheCameraControl!.CurCameraBehaviourType = ECameraBehaviourType.ENormal;

        ChangeOrbit();
        if (HeightOffset != 0)
            Camera.Offset = new Vector3(0, HeightOffset, 0);

        if (Fov != 0)
            Camera.Fov = Fov;

        if (FocusSelf || FocusTarget || FocusMiddle)
            ChangeFocus();
    }

    protected override void OnEnd()
    {
        if (initialized && SlowEnd > 0 && SlowStart < lifeTime)
            Time.Scale = 1;

        // With another scene another camera has come, which is none of this step's business.
        if (initialized && cacheCameraControl && RestoreToOriginal)
            Restore(oriView.Return());
        else if (middle is not null && Camera.LookAtTarget == middle)
            RestoreFocus();

        StageObject.Destroy(middle?.SceneObject);
        oriView.Forget();
        oriLookAt.Forget();
        (middle, cacheCameraControl) = (null, null);
        (initialized, lifeTime) = (false, 0);
    }

    private void ChangeOrbit()
    {
        var found = oriView.Value;
        var degrees = AngleIsRelative ? AngleFromActor() : Angle;
        var radius = Radius != 0 ? Radius : found.Radius;
        var height = Y != 0 ? Y : found.Y;
        var angle = Angle != 0 ? float.DegreesToRadians(degrees) : found.Angle;
        if (InstantChange)
        {
            Camera.SetShift(Radius != 0 ? radius : Camera.Radius, Y != 0 ? height : Camera.Y, Angle != 0 ? angle : Camera.Angle);
        }
        else
        {
            if (Radius != 0)
                Camera.SmoothRadius(radius, 0, MoveTime);

            if (Y != 0)
                Camera.SmoothY(height, 0, MoveTime);

            if (Angle != 0)
                Camera.SmoothAngle(degrees, 0, MoveTime);
        }

        if (found.IsFollowing)
            cacheCameraControl!.ResetFollowParam(radius, height, angle);
    }

    private float AngleFromActor()
    {
        var facesLeft = Camera.Camera.WorldToScreen(Entity.Position + Entity.Orientation).X < Camera.Camera.WorldToScreen(Entity.Position).X;
        return Rotations.ToEuler(Entity.Rotation).Y + (OnlyInverse || facesLeft ? -Angle : Angle);
    }

    private void ChangeFocus()
    {
        oriLookAt.Keep(cacheCameraControl!, Camera.LookAtTarget);
        var target = EntityAct.MainTarget;
        if (FocusSelf)
            Camera.ChangeLookAt(Entity, FocusTime);

        if (FocusTarget && target is not null)
            Camera.ChangeLookAt(target, FocusTime);

        if (!FocusMiddle || oriLookAt.Value is null || (target is null && EntityAct.TargetPos == Vector3.Zero))
            return;

        middle = Entity.CreateEmptyEntity();
        middle.Position = (Entity.Position + (target?.Position ?? EntityAct.TargetPos)) / 2;
        Camera.LookAt(middle);
    }

    private void Restore(View found)
    {
        if ((!InstantChange && LifeOver) || StopRestoreToOriginal)
        {
            Camera.SmoothRadius(found.Radius, 0, RestoreTime);
            Camera.SmoothY(found.Y, 0, RestoreTime);
            Camera.SmoothAngle(float.RadiansToDegrees(found.Angle), 0, RestoreTime);
        }
        else
        {
            // A move that is still under way would carry the camera off again.
            if (cacheCameraControl!.CurCameraBehaviourType == ECameraBehaviourType.ESmooth)
                cacheCameraControl.NextCameraBehaviour();

            Camera.SetShift(found.Radius, found.Y, found.Angle);
        }

        (Camera.Fov, Camera.Offset) = (found.Fov, found.Offset);
        RestoreFocus();
        if (found.IsFollowing || cacheCameraControl!.CurCameraBehaviourType == ECameraBehaviourType.EFollow)
            cacheCameraControl!.ResetFollowParam(found.Radius, found.Y, found.Angle);
    }

    private void RestoreFocus()
    {
        var found = oriLookAt.Return();

        // It may have been the middle of another step, which has ended since.
        if ((found is Entity { IsLoaded: false } ? Scene.Hero : found) is { } focus)
            Camera.ChangeLookAt(focus, 0);
    }

    /// <param name="Angle">In radians.</param>
    private readonly record struct View(float Radius, float Y, float Angle, float Fov, Vector3 Offset, bool IsFollowing);
}
