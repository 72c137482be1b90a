/*
 * Places a camera each late update, either on its way back to a saved pose or around a smoothed
 * look-at point that trails the target. The Set methods for angles, distance and field of view
 * only record a transition, or jump if no time is given; Advance then carries the values on in the
 * modes that use them. The mode decides whether the camera orbits freely, only turns towards the
 * point, or moves along a rail around a box. A running revert comes before all of this and needs
 * no target.
 */
using System.Numerics;
using BrixGame;
using Stage;

namespace BrixEngine.Implement;

/// <summary>The engine rig: carries the camera around a target by two angles and a distance.</summary>
[ForScripts]
public sealed class BrixCameraControl : Behaviour
{
    private const float EPSILON = 0.001f;

    /// <summary>The shape of the screen that distances are meant for; on a narrower one the camera steps back.</summary>
    private const float m_standRatio = 16 / 9f;

    public Transform? mTarget;

    /// <summary>Yaw in degrees.</summary>
    public float mHoriAngle;

    /// <summary>Pitch in degrees.</summary>
    public float mVertAngle;

    public float mDistance = 10;

    /// <summary>Kept for whoever asks; the rig does not give it to the camera.</summary>
    public float mFov;

    public Vector3 mTargetOffset;
    public Vector3 mShakeOffset;

    /// <summary>Seconds in which the look-at point catches up with the target.</summary>
    public float mFollowTime;

    public FrozenAxes mFroenAxes;
    public ECameraControlType m_manualCameraType;

    /// <summary>The rail runs around the top of this box; without one there is no rail.</summary>
    public Bounds CameraTransitionBounds;

    /// <summary>
    /// Kept between frames so that it is rebuilt only when the bounds change.
    /// </summary>
    private readonly RoundConnerRectangle m_cameraTransitionRoundRectangle = new();
    private TransitionParam<float> mTransitionHoriAngle;
    private TransitionParam<float> mTransitionVertAngle;
    private TransitionParam<float> mTransitionDistance;
    private TransitionParam<float> mTransitionFov;
    /// <summary>
    /// Speed that Damp carries from frame to frame for the look-at point.
    /// </summary>
    private Vector3 mFollowSpeed;
    private Vector3 mCurLookAtPos;
    private float m_distanceOffset = 0.5f;
    private bool render_overdraw;

    private bool mCanRevert;
    private float mRevertTotalTime;
    private float mRevertTime;
    private Vector3 mOriginalPos;
    private Quaternion mOriginalQua;
    private float mOriginalFOV;
    private Quaternion mCurrentQua;
    private float mCurrentFOV;
    private Camera? mCamera;

    public Vector3 TargetOffset => mTargetOffset;

    /// <summary>Where the look-at point is heading; only while there is a target.</summary>
    public Vector3 TargetPos => mTarget!.Position + mTargetOffset + mShakeOffset;

    /// <param name="smooth">Whether the look-at point glides there instead of jumping.</param>
    public void SetTarget(Transform? target, bool smooth)
    {
        if (target == mTarget)
            return;

        // A smooth change, or a change to no target, leaves the look-at point where it was;
        // following resumes from there.
        mTarget = target;
        if (!smooth && target)
            mCurLookAtPos = TargetPos;
    }

    public void SetHoriAngle(float dstHoriAngle, float timeLong, ETransitionType type) => Set(ref mHoriAngle, out mTransitionHoriAngle, dstHoriAngle, timeLong, type);

    public void SetVertAngle(float dstVertAngle, float timeLong, ETransitionType type) => Set(ref mVertAngle, out mTransitionVertAngle, dstVertAngle, timeLong, type);

    public void SetDistance(float dstDistance, float timeLong, ETransitionType type) => Set(ref mDistance, out mTransitionDistance, dstDistance, timeLong, type);

    public void SetFov(float dstFov, float timeLong, ETransitionType type) => Set(ref mFov, out mTransitionFov, dstFov, timeLong, type);

    public void FrozenCamera(FrozenAxes axe) => mFroenAxes = axe;

    /// <summary>Takes the camera from its present pose back to a saved one; until then the rig does nothing else.</summary>
    public void SetRevert(Vector3 originalPos, Quaternion originalQua, float originalFOV, Quaternion currentQua, float currentFOV, float revertTime)
    {
        // No present position is passed in: the way back starts from wherever the transform is,
        // while rotation and field of view start from the given values.
        mCanRevert = true;
        (mOriginalPos, mOriginalQua, mOriginalFOV) = (originalPos, originalQua, originalFOV);
        (mCurrentQua, mCurrentFOV) = (currentQua, currentFOV);
        mRevertTotalTime = mRevertTime = revertTime;
        mCamera = Get<Camera>();
    }

    /// <summary>One frame of the way back; false when there is none to go.</summary>
    public bool DoRevert()
    {
        // A revert time of zero or less ends here, before it could be used as a divisor below.
        mCanRevert &= mRevertTime > 0;
        if (!mCanRevert)
            return false;

        // Dividing by the time still left makes even steps: with 1 s to go and frames of 0.25 s,
        // the first covers 1/4 of the way and the second 1/3 of the remaining 3/4, again 1/4. The
        // time must therefore be reduced only afterwards.
        Transform.Position = Vector3.Lerp(Transform.Position, mOriginalPos, MathF.Min(1, Time.Delta / mRevertTime));
        mRevertTime -= Time.Delta;
        // Runs from 1 down to 0, so the blends below start at the current values and end at the
        // original ones. The clamp catches a last frame longer than the time left.
        var left = Math.Clamp(mRevertTime / mRevertTotalTime, 0, 1);
        Transform.Rotation = Quaternion.Slerp(mOriginalQua, mCurrentQua, left);
        mCamera?.FieldOfView = float.Lerp(mOriginalFOV, mCurrentFOV, Smoothing.Step(left));
        return true;
    }

    /// <summary>The position's place on the rail.</summary>
    public Vector3 RestrictCameraInTransitionBounds(Vector3 posBeforeRestrict)
    {
        if (CameraTransitionBounds == default)
            return posBeforeRestrict;

        var (min, max) = CameraTransitionBounds;
        ResetCameraTransitionScope(new Vector2(min.X, min.Z), new Vector2(max.X, max.Z));
        // The rail lies flat: X and Z go in as a pair, and the pair's Y comes back as Z, while the
        // height is the top of the box.
        var onRail = m_cameraTransitionRoundRectangle.ClosestPointOnRectangle(new Vector2(posBeforeRestrict.X, posBeforeRestrict.Z));
        return new Vector3(onRail.X, max.Y, onRail.Y);
    }

    public void ResetCameraTransitionScope(Vector2 boundsMin, Vector2 boundsMax)
    {
        if (m_cameraTransitionRoundRectangle.Min != boundsMin || m_cameraTransitionRoundRectangle.Max != boundsMax)
            m_cameraTransitionRoundRectangle.ResetRectangle(boundsMin, boundsMax);
    }

    protected override void OnStart() => ApplyCameraDistanceOffset();

    /// <summary>
    /// Drops a running revert for good; enabling the rig again does not resume it.
    /// </summary>
    protected override void OnDisable() => mCanRevert = false;

    /// <summary>F3 shows how often each pixel is drawn.</summary>
    protected override void OnUpdate()
    {
        if (!Input.WasPressed(Key.F3))
            return;

        // Setting null, when switched off or when the shader isn't found, ends the replacement.
        render_overdraw = !render_overdraw;
        Get<Camera>()?.Replacement = render_overdraw && Shader.Find("test/overdraw") is { } shader ? new Replacement(shader) : null;
    }

    protected override void OnLateUpdate()
    {
        // Without a target TargetPos can't be read, so the camera stays where it is.
        if (DoRevert() || !mTarget)
            return;

        // Comes before the modes because all three aim at or orbit the smoothed point.
        SmoothLookAtPos();
        switch (m_manualCameraType)
        {
            case ECameraControlType.Auto:
                ApplyDefalutCameraControl();
                break;
            case ECameraControlType.OnlyFocusTarget:
                ApplyOnlyFocusTargetControl();
                break;
            case ECameraControlType.TransitionOnOrbitAndForcusTarget:
                ApplyRestrictCameraOnOrbitControl();
                break;
        }
    }

    private static void Set(ref float value, out TransitionParam<float> transition, float goal, float timeLong, ETransitionType type)
    {
        // Starts from the present value, so a new goal may interrupt a running transition. A
        // timeLong of 0 marks a finished jump, and Advance then leaves the value alone.
        transition = new() { srcValue = value, dstValue = goal, beginTime = Time.Now, timeLong = MathF.Max(0, timeLong), transitionType = type };
        if (timeLong <= 0)
            value = goal;
    }

    /// <summary>An even transition ends with its last frame within the time, which may be short of the goal.</summary>
    private static void Advance(ref float value, ref TransitionParam<float> transition)
    {
        // A channel that was never set also has a timeLong of 0 and stops here.
        if (transition.timeLong == 0 || MathF.Abs(transition.dstValue - value) < EPSILON)
            return;

        var elapsed = (float)(Time.Now - transition.beginTime);
        // From 10 to 20 in 2 s, the value is 12.5 after 0.5 s. Angles are not wrapped: 350 to 10
        // turns back through 180.
        if (transition.transitionType == ETransitionType.ELerp && elapsed <= transition.timeLong)
            value = float.Lerp(transition.srcValue, transition.dstValue, elapsed / transition.timeLong);
        else if (transition.transitionType == ETransitionType.ESmooth)
            value = Smoothing.Damp(value, transition.dstValue, ref transition.smoothSpeed, transition.timeLong, Time.Delta);
    }

    private void SmoothLookAtPos() => mCurLookAtPos = Smoothing.Damp(mCurLookAtPos, TargetPos, ref mFollowSpeed, mFollowTime, Time.Delta);

    /// <summary>
    /// At distance 10 on a 4:3 screen, 10 * (1.778 / 1.333) - 10 adds about 3.33. On a screen wider
    /// than 16:9 the offset is negative and the camera comes closer.
    /// </summary>
    private void ApplyCameraDistanceOffset() => m_distanceOffset = mDistance * (m_standRatio / (Screen.Size.X / Screen.Size.Y)) - mDistance;

    private void ApplyDefalutCameraControl()
    {
        Advance(ref mHoriAngle, ref mTransitionHoriAngle);
        Advance(ref mVertAngle, ref mTransitionVertAngle);
        Advance(ref mDistance, ref mTransitionDistance);
        Advance(ref mFov, ref mTransitionFov);
        ApplyCameraDistanceOffset();
        ApplyParameters();
    }

    private void ApplyParameters()
    {
        Transform.Rotation = Rotations.FromEuler(mVertAngle, mHoriAngle, 0);
        var (now, next) = (Transform.Position, OrbitPosition(mVertAngle));
        // Frozen axes keep the camera's present world coordinate; the rotation set above still
        // follows the angles.
        Transform.Position = new Vector3(
            mFroenAxes is FrozenAxes.X or FrozenAxes.XY or FrozenAxes.XZ or FrozenAxes.XYZ ? now.X : next.X,
            mFroenAxes is FrozenAxes.Y or FrozenAxes.XY or FrozenAxes.YZ or FrozenAxes.XYZ ? now.Y : next.Y,
            mFroenAxes is FrozenAxes.Z or FrozenAxes.XZ or FrozenAxes.YZ or FrozenAxes.XYZ ? now.Z : next.Z);
    }

    private void ApplyOnlyFocusTargetControl() => Transform.LookAt(mCurLookAtPos);

    private void ApplyRestrictCameraOnOrbitControl()
    {
        Advance(ref mHoriAngle, ref mTransitionHoriAngle);
        Advance(ref mDistance, ref mTransitionDistance);
        Advance(ref mFov, ref mTransitionFov);
        // The pitch comes from the camera's own rotation, left by the last LookAt, so mVertAngle
        // has no part here. LookAt must follow the move, since the direction depends on the new
        // position.
        Transform.Position = RestrictCameraInTransitionBounds(OrbitPosition(Transform.Euler.X));
        Transform.LookAt(mCurLookAtPos);
    }

    /// <summary>
    /// Steps back from the look-at point against the viewing direction, by the distance corrected
    /// for the screen's shape.
    /// </summary>
    private Vector3 OrbitPosition(float pitch) =>
        mCurLookAtPos - Vector3.Transform(Vector3.UnitZ, Rotations.FromEuler(pitch, mHoriAngle, 0)) * (mDistance + m_distanceOffset);
}
