using System.Numerics;
using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>The scene rig: holds the camera on an orbit of a radius, a height and an angle around what it looks at.</summary>
[ForScripts]
public sealed partial class CameraControl : Behaviour
{
    private const string CameraAnim = "CameraAnim";

    /// <summary>From the look-at point to the camera, along the ground.</summary>
    public float radius = 5;

    /// <summary>The camera's height above the look-at point.</summary>
    public float Y = 5;

    /// <summary>In radians; at 0 the camera stands on the +z side.</summary>
    public float angle;

    /// <summary>From the look-at point to where the camera aims.</summary>
    public Vector3 offSet;

    /// <summary>Moves the camera at the end of every frame.</summary>
    public Vector3 offSetAdjust;

    /// <summary>How far ahead of the target the look-at point lies.</summary>
    public float lookatOffset;

    /// <summary>Whether the look-at point trails a moving target instead of being carried along.</summary>
    public bool isSmooth = true;

    /// <summary>Seconds in which the look-at point catches up with a moving target.</summary>
    public float cameraSmoothing = 0.5f;

    /// <summary>The same for a target that stands.</summary>
    public float cameraSmoothStill = 1.2f;

    /// <summary>The intro: it moves the camera relative to its place on the orbit.</summary>
    public AnimationClip? clip;

    /// <summary>The mode after the running transition or intro, for once; without one the default mode.</summary>
    public ECameraBehaviourType nextCameraBehaviourType = ECameraBehaviourType.EInvalid;

    public ECameraBehaviourType defaultCameraBehaviourType = ECameraBehaviourType.ENormal;

    private ECameraBehaviourType preCameraBehaviourType = ECameraBehaviourType.EInvalid;
    private FollowTarget? mFollowTarget;
    private float tempCameraSmooth;
    private Vector3 cameraVelocity;
    private Vector3 lookatPos;
    private Vector3 lastTargetPos;
    private ClipPlayer? mAnim;
    private Transform? oldParent;
    private SceneObject? newParent;

    [NoTemplate]
    public ECameraBehaviourType CurCameraBehaviourType
    {
        get;
        set
        {
            if (value != field)
                (preCameraBehaviourType, field) = (field, value);
        }
    } = ECameraBehaviourType.EInvalid;

    /// <summary>Without a target the rig does nothing.</summary>
    public Transform? LookAt { get; private set; }

    /// <summary>The target's heading, without pitch and roll.</summary>
    public Quaternion LookTargetRotation => Rotations.FromEuler(0, LookAt!.Euler.Y, 0);

    /// <summary>Carries the look-at point along with the target for this one frame.</summary>
    [NoTemplate]
    public bool InterruptSmooth { get; set; }

    public float XOffset
    {
        get;
        set
        {
            field = value;
            Follower?.XOffset = value;
        }
    }

    public float YOffset
    {
        get;
        set
        {
            field = value;
            Follower?.YOffset = value;
        }
    }

    public float ZOffset
    {
        get;
        set
        {
            field = value;
            Follower?.ZOffset = value;
        }
    }

    /// <summary>The camera's roll in degrees.</summary>
    public float RotateOffset
    {
        get;
        set
        {
            field = value;
            Follower?.RotateOffset = value;
        }
    }

    /// <summary>The share by which the orbit is wider.</summary>
    public float ZoomOffset
    {
        get;
        set
        {
            field = value;
            Follower?.ZoomOffset = value;
        }
    }

    /// <summary>What moves the camera in the follow mode; added when it is missing.</summary>
    public FollowTarget FollowTarget => mFollowTarget ? mFollowTarget! : mFollowTarget = SceneObject.GetOrAdd<FollowTarget>();

    private FollowTarget? Follower => CurCameraBehaviourType == ECameraBehaviourType.EFollow ? mFollowTarget : null;

    private Camera? mCacheCamera => field ??= Get<Camera>();

    private Vector3 TargetFacing => Vector3.Transform(Vector3.UnitZ, LookTargetRotation);

    /// <summary>An angle in radians, cut to whole degrees from 0 to 359.</summary>
    public static float NormalizeAngle(float angle)
    {
        // Whole degrees come back from radians a hair too small, and must not lose one for it.
        var degrees = float.RadiansToDegrees(angle);
        var whole = (int)(degrees + MathF.CopySign(0.001f, degrees));
        return float.DegreesToRadians((whole % 360 + 360) % 360);
    }

    /// <summary>Ends a transition or the intro with the mode that comes after it.</summary>
    public void NextCameraBehaviour()
    {
        CurCameraBehaviourType = nextCameraBehaviourType == ECameraBehaviourType.EInvalid ? defaultCameraBehaviourType : nextCameraBehaviourType;
        nextCameraBehaviourType = ECameraBehaviourType.EInvalid;
    }

    /// <summary>Puts the camera on a new target at once.</summary>
    public void SetTarget(Transform? trans)
    {
        if (!trans)
        {
            Log.Error("trans == null");
            return;
        }

        var isSamePlace = LookAt && Vector3.Distance(LookAt!.Position, trans!.Position) < 0.1f;
        LookAt = trans;
        if (isSamePlace)
            return;

        JumpToTarget();
        Transform.Position = lookatPos + Orbit(sourceRadius, sourceY, sourceAngle);
        Transform.LookAt(lookatPos);
    }

    /// <summary>Lets the look-at point glide to a new target.</summary>
    public void ChangeTarget(Transform trans, float smoothTime)
    {
        if (trans != LookAt)
            (LookAt, lastTargetPos, tempCameraSmooth) = (trans, trans.Position, smoothTime);
    }

    /// <summary>Stays where it is from now on, if that is its target.</summary>
    internal void LoseTarget(Transform trans)
    {
        if (LookAt == trans)
            LookAt = null;
    }

    /// <summary>Lets the following go on from another orbit; the angle in radians.</summary>
    public void ResetFollowParam(float radius, float Y, float angle) => ResetFollowParam(LookAt, radius, Y, angle, offSet);

    public void ResetFollowParam(Transform? target, float radius, float Y, float angle, Vector3 focusOffset) =>
        FollowTarget.ResetParam(target, radius, Y, angle, focusOffset, false);

    public void SetFollowSpeed(float speed) => FollowTarget.mDistanceSpeed = speed;

    public void SetFollowDistanceLimit(float min, float max) => (FollowTarget.mMinDistance, FollowTarget.mMaxDistance) = (min, max);

    public void UpdateCameraZoom(float deltaDistance) => FollowTarget.UpdateCameraZoom(deltaDistance);

    public void UpdateCameraRot(float deltaX, float deltaY) => FollowTarget.UpdateCameraRot(deltaX, deltaY);

    /// <summary>From the look-at point to the camera.</summary>
    public Vector3 LookAtToCamera(float zoomOffset) => (1 + zoomOffset) * Orbit(radius, Y, angle);

    /// <summary>Moves the look-at point on by one frame.</summary>
    public void CalculateLookAtPos()
    {
        if (isSmooth && !InterruptSmooth)
            TrailTarget();
        else
            MoveWithTarget();
    }

    /// <summary>Starts the intro, if there is one. For its time the camera hangs on an anchor that stays on the orbit.</summary>
    public void PlayAnimation()
    {
        if (!clip || !LookAt)
            return;

        StopAnimation();
        oldParent = Transform.Parent;
        newParent = new SceneObject("TempCameraParent");
        newParent.Transform.SetParent(LookAt);
        newParent.Transform.LocalRotation = Transform.Rotation;
        Transform.SetParent(newParent.Transform);
        (Transform.LocalRotation, Transform.LocalPosition) = (Quaternion.Identity, Vector3.Zero);

        mAnim = SceneObject.GetOrAdd<ClipPlayer>();
        mAnim.AlwaysAnimate = true;
        mAnim.Add(clip!, CameraAnim);
        mAnim.Play(CameraAnim);
        CurCameraBehaviourType = ECameraBehaviourType.EAnimation;
    }

    /// <summary>Takes the camera off the intro's anchor.</summary>
    public void StopAnimation()
    {
        if (newParent is not { IsDestroyed: false } anchor)
            return;

        newParent = null;
        mAnim!.Stop(CameraAnim);
        Transform.SetParent(oldParent ? oldParent : null);
        Destroy(anchor);
    }

    protected override void OnCreate() => CurCameraBehaviourType = defaultCameraBehaviourType;

    protected override void OnStart()
    {
        angle = NormalizeAngle(angle);
        (sourceRadius, sourceY, sourceAngle) = (radius, Y, angle);
        (cacheRadius, cacheY, cacheAngle, cacheIsSmooth) = (radius, Y, angle, isSmooth);
        InterruptSmooth = false;
        if (LookAt)
            JumpToTarget();

        isOrthographicCamera = mCacheCamera is { IsOrthographic: true };
    }

    protected override void OnDisable()
    {
        // A target that is hidden or put away during the intro must not take the camera with it.
        if (newParent is { ActiveInHierarchy: false })
            StopAnimation();
    }

    protected override void OnUpdate()
    {
        if (!LookAt)
            return;

        if (CurCameraBehaviourType != ECameraBehaviourType.EAnimation)
            StopAnimation();

        switch (CurCameraBehaviourType)
        {
            case ECameraBehaviourType.ENormal:
                Place(ZoomOffset);
                break;
            case ECameraBehaviourType.EFollow:
                Follow();
                break;
            case ECameraBehaviourType.ESmooth:
                AdvanceTransition();
                break;
            case ECameraBehaviourType.EAnimation:
                Animate();
                break;
        }

        InterruptSmooth = false;
        lastTargetPos = LookAt!.Position;
        Transform.Position += offSetAdjust;
    }

    private static Vector3 Orbit(float radius, float height, float angle) => new(radius * MathF.Sin(angle), height, radius * MathF.Cos(angle));

    private void JumpToTarget()
    {
        lastTargetPos = LookAt!.Position;
        lookatPos = lastTargetPos + TargetFacing * lookatOffset;
    }

    private void TrailTarget()
    {
        var place = LookAt!.Position;
        var (time, ahead) = tempCameraSmooth != 0 ? (tempCameraSmooth, 0)
            : FollowTarget.HasMoved(lastTargetPos, place) ? (cameraSmoothing, lookatOffset)
            : (cameraSmoothStill, 0f);
        lookatPos = Smoothing.Damp(lookatPos, place + TargetFacing * ahead, ref cameraVelocity, time, Time.Delta);
    }

    private void MoveWithTarget()
    {
        var goal = lastTargetPos + TargetFacing * lookatOffset;
        lookatPos = Smoothing.Damp(lookatPos, goal, ref cameraVelocity, tempCameraSmooth != 0 ? tempCameraSmooth : cameraSmoothing, Time.Delta);
        lookatPos += LookAt!.Position - lastTargetPos;
        if (Vector3.Distance(lookatPos, goal) < 0.0001f)
            tempCameraSmooth = 0;
    }

    private void Place(float zoom)
    {
        CalculateLookAtPos();
        Transform.Position = lookatPos + LookAtToCamera(zoom);
        Transform.LookAt(lookatPos + offSet + new Vector3(XOffset, YOffset, ZOffset));
        Transform.Turn(new Vector3(0, 0, RotateOffset));
    }

    private void Follow()
    {
        var follower = FollowTarget;
        if (CurCameraBehaviourType != preCameraBehaviourType || follower.mTarget != LookAt)
        {
            // A shake that ended while the rig did something else has not told the follower.
            (XOffset, YOffset, ZOffset, RotateOffset) = (XOffset, YOffset, ZOffset, RotateOffset);
            follower.DoStart(LookAt!, radius, Y, angle, offSet, false);
            preCameraBehaviourType = CurCameraBehaviourType;
        }

        follower.DoUpdate();
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(follower.CurVertDegree));
        angle = float.DegreesToRadians(follower.CurHoriDegree);
        radius = follower.CurDistance * cos;
        Y = follower.CurDistance * sin + offSet.Y;
        lookatPos = LookAt!.Position;
    }

    private void Animate()
    {
        if (mAnim?.IsPlayingClip(CameraAnim) != true)
        {
            NextCameraBehaviour();
            StopAnimation();
        }
        else if (newParent)
        {
            CalculateLookAtPos();
            var toCamera = LookAtToCamera(0);
            newParent!.Transform.Position = lookatPos + toCamera;
            newParent.Transform.LookAt(lookatPos + offSet);
        }
    }
}
