/*
 * Forwards the camera's orders to the scene rig and the engine rig, of which either may be
 * missing: a read then answers 0, false, null or a default value, and a write does nothing.
 * FindRigs fetches both from the current camera when a scene is entered, and must run before a
 * target is given. Watch then hands an entity's transform to one rig, the scene rig first, and to
 * the light face, and records it in watched. LoseEndedTarget, run on each update, takes that
 * transform away again once the entity has ended.
 */
using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

// What the camera passes on to its two rigs.
public sealed partial class BrixCamera
{
    private CameraControl? _cameraControl;
    private BrixCameraControl? _brixCameraControl;

    /// <summary>What the rigs were given.</summary>
    private EntityPart watched;

    /// <summary>
    /// Still answers the entity after it has ended, and SetTarget does not change it.
    /// </summary>
    public IEntity? LookAtTarget => watched.Owner;

    public float Fov { get => SceneRig?.Fov ?? 0; set => SceneRig?.Fov = value; }

    public float Radius { get => SceneRig?.radius ?? 0; set => SceneRig?.radius = value; }

    public float Y { get => SceneRig?.Y ?? 0; set => SceneRig?.Y = value; }

    public float Angle { get => SceneRig?.angle ?? 0; set => SceneRig?.angle = value; }

    public float OrthographicSize { get => SceneRig?.OrthographicSize ?? 0; set => SceneRig?.OrthographicSize = value; }

    public bool IsSmooth { get => SceneRig?.isSmooth ?? false; set => SceneRig?.isSmooth = value; }

    public float LookAtOffset { get => SceneRig?.lookatOffset ?? 0; set => SceneRig?.lookatOffset = value; }

    public Vector3 Offset { get => SceneRig?.offSet ?? default; set => SceneRig?.offSet = value; }

    public float OffsetSmoothTime { set => SceneRig?.OffsetSmoothTime = value; }

    public Vector3 OffsetSmooth { set => SceneRig?.OffsetSmoothTo = value; }

    public float OffSetAdjustSmoothTime { set => SceneRig?.OffSetAdjustSmoothTime = value; }

    public Vector3 OffSetAdjustSmoothTo { set => SceneRig?.OffSetAdjustSmoothTo = value; }

    public Vector3 OffSetAdjust { get => SceneRig?.offSetAdjust ?? default; set => SceneRig?.offSetAdjust = value; }

    /// <summary>
    /// A running shake writes this or one of the four below, and sets all five to 0 when it is
    /// switched off, so a value from elsewhere lasts only until then.
    /// </summary>
    public float YOffset { set => SceneRig?.YOffset = value; }

    public float ZOffset { set => SceneRig?.ZOffset = value; }

    public float XOffset { set => SceneRig?.XOffset = value; }

    public float RotateOffset { set => SceneRig?.RotateOffset = value; }

    public float ZoomOffset { set => SceneRig?.ZoomOffset = value; }

    /// <summary>
    /// Differs from Fov only in case: this reads the engine rig, Fov the scene rig.
    /// </summary>
    public float FOV => EngineRig?.mFov ?? 0;

    public float HoriAngle => EngineRig?.mHoriAngle ?? 0;

    public float VertAngle => EngineRig?.mVertAngle ?? 0;

    public float Distance => EngineRig?.mDistance ?? 0;

    public Vector3 TargetOffset { get => EngineRig?.mTargetOffset ?? default; set => EngineRig?.mTargetOffset = value; }

    /// <summary>
    /// The engine rig's counterpart to the shake offsets above. The shake writes both, so that it
    /// shows on whichever rig there is.
    /// </summary>
    public Vector3 ShakeOffset { get => EngineRig?.mShakeOffset ?? default; set => EngineRig?.mShakeOffset = value; }

    public float FollowTime { get => EngineRig?.mFollowTime ?? 0; set => EngineRig?.mFollowTime = value; }

    /// <summary>
    /// Uses the object's own truth test rather than a null test, so a rig that fails it becomes a
    /// real null, which the ?. and ?? of the members here can catch.
    /// </summary>
    private CameraControl? SceneRig => _cameraControl ? _cameraControl : null;

    private BrixCameraControl? EngineRig => _brixCameraControl ? _brixCameraControl : null;

    public CameraControl? GetCameraControl() => SceneRig;

    public BrixCameraControl? GetBrixCameraControl() => EngineRig;

    /// <summary>
    /// Keeps a live engine rig and adds one only when there is none, so repeated calls do not stack
    /// rigs.
    /// </summary>
    public void CheckBrixCameraControl() => _brixCameraControl = EngineRig ?? _camera.SceneObject.Add<BrixCameraControl>();

    public void LookAt(IEntity entity) => Watch(entity, glideTime: null);

    public void ChangeLookAt(IEntity entity, float speed) => Watch(entity, speed);

    public void DisableMoveCameras() => EnableRigs(false);

    public void ResetToDefault() => EnableRigs(true);

    public void SetShift(float radius, float y, float angle) => (Radius, Y, Angle) = (radius, y, angle);

    public void SmoothRadius(float value, float begin, float time) => SceneRig?.SmoothRadius(value, begin, time);

    public void SmoothY(float value, float begin, float time) => SceneRig?.SmoothY(value, begin, time);

    public void SmoothAngle(float value, float begin, float time) => SceneRig?.SmoothAngle(value, begin, time);

    public void SmoothAngle2(float value, float begin, float time) => SceneRig?.SmoothAngle2(value, begin, time);

    public void SmoothOrSize(float value, float begin, float time) => SceneRig?.SmoothOrSize(value, begin, time);

    public void CacheValue(float radius, float y, float angle) => SceneRig?.CacheValue(radius, y, angle);

    public void PlayIntroAnimation() => SceneRig?.PlayAnimation();

    public void InterruptSmooth() => SceneRig?.InterruptSmooth = true;

    public void StopCameraControlMove() => SceneRig?.CurCameraBehaviourType = SceneRig.defaultCameraBehaviourType;

    /// <summary>
    /// Bypasses watched, so the end of the watched entity does not clear a different target set
    /// here.
    /// </summary>
    public void SetTarget(Transform? target, bool smooth) => EngineRig?.SetTarget(target, smooth);

    public void SetHoriAngle(float value, float time, ETransitionType type) => EngineRig?.SetHoriAngle(value, time, type);

    public void SetVertAngle(float value, float time, ETransitionType type) => EngineRig?.SetVertAngle(value, time, type);

    public void SetDistance(float value, float time, ETransitionType type) => EngineRig?.SetDistance(value, time, type);

    public void SetFOV(float value, float time, ETransitionType type) => EngineRig?.SetFov(value, time, type);

    public void FrozenCamera(FrozenAxes axe) => EngineRig?.FrozenCamera(axe);

    private void FindRigs()
    {
        // Both fields are overwritten even when nothing is found, so no rig of the previous camera
        // is kept.
        _brixCameraControl = _camera.Get<BrixCameraControl>();
        _cameraControl = _camera.Get<CameraControl>();
        // One rig is enough; only a camera with neither is reported.
        if (!_brixCameraControl && !_cameraControl)
            Log.Warn("ERROR: Camera control is null");

        _lightFaceEffect = _camera.Get<LightFaceEffect>();
    }

    private void EnableRigs(bool on)
    {
        SceneRig?.Enabled = on;
        EngineRig?.Enabled = on;
    }

    /// <summary>An entity that has ended counts as missing: nobody follows its object into the pool.</summary>
    private void LoseEndedTarget()
    {
        // Goes on only while a transform is held whose entity is no longer present. Clearing Part
        // below makes this run once per loss.
        if (watched is not { Part: { } lost, Present: null })
            return;

        SceneRig?.LoseTarget(lost);
        // Compared first, because SetTarget may have given the rig another target since.
        if (EngineRig?.mTarget == lost)
            EngineRig!.mTarget = null;

        if (LightFace?.LookAtTarget == lost)
            LightFace!.LookAtTarget = null;

        // Its owner stays known: an act that finds nobody watched would leave the camera on its own target.
        watched = watched with { Part = null };
    }

    private void Watch(IEntity entity, float? glideTime)
    {
        // An entity without a live scene object changes nothing, and the previous target stays.
        if (entity.SceneObject is not { IsDestroyed: false, Transform: var target })
            return;

        // Without a rig nobody follows the entity, so LookAtTarget keeps its former answer.
        if (SceneRig is not null || EngineRig is not null)
            watched = new EntityPart(entity as Entity, target);

        // The engine rig learns only whether to glide, not for how long: ChangeLookAt with 2 or
        // with 0 both pass smooth as true.
        if (SceneRig is null)
            EngineRig?.SetTarget(target, smooth: glideTime is not null);
        else if (glideTime is { } time)
            SceneRig.ChangeTarget(target, time);
        else
            SceneRig.SetTarget(target);

        LightFace?.LookAtTarget = target;
    }
}
