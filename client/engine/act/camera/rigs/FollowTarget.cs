using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>Keeps the camera on a ball around a target: swings it behind one who walks, and pulls it in front of walls.</summary>
/// <remarks>The scene rig drives it in its follow mode. Angles are degrees; at 0 the camera stands on the +z side.</remarks>
public sealed class FollowTarget : Component
{
    private const int Obstacles = 1 << LayerDef.Walk_Surface | 1 << LayerDef.CameraObstacle;
    private const float TiltPerPixel = 0.05f;
    private const float TurnPerPixel = 0.1f;

    /// <summary>The eye stands this much above its place on the ball.</summary>
    public static readonly Vector3 VirtualPosOffset = new(0, 0.5f, 0);

    public Transform? mTarget;
    public Vector3 mFocusOffset;
    public float mMaxDistance = 15;
    public float mMinDistance;
    public float mMaxVertDegree = 89;
    public float mMinVertDegree = -89;
    public float mDistanceSpeed = 10;
    public float mVertDegreeSpeed = 30;
    public float mHoriDegreeSpeed = 30;
    public float mHoriDegreeSpeedAcc = 5;
    public float mCurHoriDegreeSpeed;
    public float mCurVertDegreeSpeed;

    /// <summary>Whether the camera swings behind a target that walks.</summary>
    public bool mEnableFollow = true;

    /// <summary>Seconds that the target has to walk straight before it does.</summary>
    public float mStartFollowTime = 1;

    private float mStartFollowTimeCount;
    private Vector3 mLastTargetPosition;
    private Quaternion mLastTargetRotation;
    private bool mDraging;
    private float mCollisionDistance = float.MaxValue;
    private bool stayOnce = true;

    public float TargetDistance { get; set => field = ClampDistance(value); } = 7;

    public float TargetHoriDegree { get; set => field = ClampAngle(value); }

    public float TargetVertDegree { get; set => field = ClampVert(value); } = 45;

    public float CurDistance { get; set => field = ClampDistance(value); }

    public float CurHoriDegree { get; set => field = ClampAngle(value); }

    public float CurVertDegree { get; set => field = ClampVert(value); }

    public float ExpectDistance { get; set => field = ClampDistance(value); }

    public float ExpectVertDegree { get; set => field = ClampVert(value); }

    public float XOffset { get; set; }

    public float YOffset { get; set; }

    public float ZOffset { get; set; }

    /// <summary>The camera's roll.</summary>
    public float RotateOffset { get; set; }

    public float ZoomOffset { get; set; }

    public Transform CacheCameraTran => Transform;

    /// <summary>The camera's place on the ball.</summary>
    [NoTemplate]
    public Vector3 CameraPosition { get => Transform.Position - VirtualPosOffset; set => Transform.Position = value + VirtualPosOffset; }

    /// <summary>The middle of the ball; only while there is a target.</summary>
    public Vector3 TrueTargetPos => mTarget!.Position + mFocusOffset + new Vector3(XOffset, YOffset, ZOffset);

    /// <summary>Brings an angle that is at most one turn off to between -180 and 180.</summary>
    public static float ClampAngle(float angle) => angle > 180 ? angle - 360 : angle < -180 ? angle + 360 : angle;

    /// <summary>The sign of the shorter turn from one angle to another.</summary>
    public static int TurnDir(float cur, float tgt)
    {
        if (cur * tgt > 0)
            return cur < tgt ? 1 : -1;

        return cur < tgt + (cur < tgt ? -180 : 180) ? -1 : 1;
    }

    /// <summary>The direction along the ground; zero for straight up or down.</summary>
    public static Vector3 HoriDirect(Vector3 dir) => dir.Flat().Unit();

    public static int Clockwise(Vector3 from, Vector3 to) => VectorCross(from, to) > 0 ? -1 : 1;

    public static float VectorCross(Vector3 from, Vector3 to) => from.X * to.Z - from.Z * to.X;

    /// <summary>From the middle of the ball to a place on it.</summary>
    public static Vector3 CalculateRelativePos(float vert, float hori, float distance)
    {
        var (up, level) = MathF.SinCos(float.DegreesToRadians(vert));
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(hori));
        return distance * new Vector3(level * sin, up, level * cos);
    }

    /// <summary>Puts the camera on the scene rig's orbit; the angle in radians.</summary>
    public void DoStart(Transform target, float radius, float Y, float angle, Vector3 focusOffset, bool reset)
    {
        ResetParam(target, radius, Y, angle, focusOffset, reset);
        Place(CalculateRelativePos(TargetVertDegree, TargetHoriDegree, TargetDistance));
    }

    /// <summary>Takes the scene rig's orbit as where the camera is and wants to be; the angle in radians.</summary>
    public void ResetParam(Transform? target, float radius, float Y, float angle, Vector3 focusOffset, bool resetPlanParam)
    {
        (mTarget, mFocusOffset) = (target, focusOffset);
        var height = Y - focusOffset.Y - VirtualPosOffset.Y;
        TargetDistance = CurDistance = float.Hypot(radius, height);
        TargetVertDegree = CurVertDegree = height == 0 ? 0 : float.RadiansToDegrees(MathF.Atan(height / radius));
        TargetHoriDegree = CurHoriDegree = float.RadiansToDegrees(angle);
    }

    /// <summary>One frame of following. The probe and the placing each take a step towards the wanted orbit.</summary>
    public void DoUpdate()
    {
        if (!mTarget)
            return;

        mCurVertDegreeSpeed = mVertDegreeSpeed;
        if (!mDraging && mEnableFollow)
            UpdateFollow();

        UpdateCollision();
        UpdateCamera();
        (mLastTargetRotation, mLastTargetPosition) = (mTarget!.Rotation, mTarget.Position);
    }

    /// <summary>The player zooms; 0 says that he has let go.</summary>
    public void UpdateCameraZoom(float deltaDistance)
    {
        if (deltaDistance == 0)
        {
            mDraging = false;
        }
        else if (mTarget && (deltaDistance > 0 || CurDistance >= mMinDistance))
        {
            TargetDistance = CurDistance += deltaDistance;
            Drag();
        }
    }

    /// <summary>The player drags by so many pixels; 0 for both says that he has let go.</summary>
    public void UpdateCameraRot(float deltaX, float deltaY)
    {
        if (deltaX == 0 && deltaY == 0)
        {
            mDraging = false;
            return;
        }

        if (!mTarget)
            return;

        if (deltaY != 0)
            TargetVertDegree = CurVertDegree -= TiltPerPixel * deltaY;

        if (deltaX != 0)
            TargetHoriDegree = CurHoriDegree += TurnPerPixel * deltaX;

        Drag();
    }

    internal static bool HasMoved(Vector3 from, Vector3 to) => Vector3.DistanceSquared(from, to) >= 1e-10f;

    private static float Towards(float from, float to, float speed) => from + Math.Clamp(to - from, -MathF.Abs(speed) * Time.Delta, MathF.Abs(speed) * Time.Delta);

    private float ClampDistance(float distance) => MathF.Min(MathF.Max(distance, mMinDistance), mMaxDistance);

    private float ClampVert(float degrees) => MathF.Min(MathF.Max(degrees, mMinVertDegree), mMaxVertDegree);

    private void UpdateFollow()
    {
        if (mStartFollowTimeCount < mStartFollowTime && mStartFollowTimeCount + Time.Delta > mStartFollowTime)
            mCurHoriDegreeSpeed = 0;

        var walks = HasMoved(mLastTargetPosition, mTarget!.Position);
        var turns = MathF.Abs(Quaternion.Dot(mTarget.Rotation, mLastTargetRotation)) <= 0.999999f;
        if (turns || !walks)
            mStartFollowTimeCount = 0;

        if (walks)
        {
            mStartFollowTimeCount += Time.Delta;
            mCurHoriDegreeSpeed = MathF.Min(mCurHoriDegreeSpeed + Time.Delta * mHoriDegreeSpeedAcc, mHoriDegreeSpeed);
            if (mStartFollowTimeCount > 0 && mStartFollowTimeCount < mStartFollowTime)
            {
                WaitForSwing();
                return;
            }
        }

        stayOnce = true;
        TargetHoriDegree = walks ? AngleBehindTarget() : CurHoriDegree;
    }

    private void WaitForSwing()
    {
        if (stayOnce)
            (TargetVertDegree, TargetHoriDegree, TargetDistance) = (CurVertDegree, CurHoriDegree, CurDistance);

        stayOnce = false;
        mCurHoriDegreeSpeed = mHoriDegreeSpeed;
    }

    private float AngleBehindTarget()
    {
        var facing = HoriDirect(mTarget!.Forward);
        var angle = float.RadiansToDegrees(MathF.Atan2(MathF.Abs(facing.X), -facing.Z));
        return facing.X > 0 ? -angle : angle;
    }

    private Vector3 NextRelativePos(float targetVert, float targetHori, float targetDistance)
    {
        CurDistance = Towards(CurDistance, targetDistance, mDistanceSpeed);
        CurHoriDegree += TurnDir(CurHoriDegree, targetHori) * MathF.Min(mCurHoriDegreeSpeed * Time.Delta, MathF.Abs(targetHori - CurHoriDegree));
        CurVertDegree = Towards(CurVertDegree, targetVert, mCurVertDegreeSpeed);
        return CalculateRelativePos(CurVertDegree, CurHoriDegree, CurDistance);
    }

    /// <summary>A wall shortens the wanted distance for good: the camera does not spring back behind it.</summary>
    private void UpdateCollision()
    {
        var toCamera = NextRelativePos(TargetVertDegree, TargetHoriDegree, TargetDistance);
        var length = toCamera.Length();
        mCollisionDistance = float.MaxValue;
        if (length > 0 && Physics.Cast(new Ray(TrueTargetPos, toCamera / length), out var hit, length, Obstacles))
            TargetDistance = mCollisionDistance = hit.Distance;
    }

    private void UpdateCamera()
    {
        Place(NextRelativePos(TargetVertDegree, TargetHoriDegree, MathF.Min(mCollisionDistance, TargetDistance)));
        if (RotateOffset != 0)
            Transform.Turn(new Vector3(0, 0, RotateOffset));
    }

    private void Drag()
    {
        mDraging = true;
        UpdateCollision();
        Place(CalculateRelativePos(TargetVertDegree, TargetHoriDegree, MathF.Min(mCollisionDistance, TargetDistance)));
    }

    private void Place(Vector3 fromFocus)
    {
        var focus = TrueTargetPos;
        CameraPosition = focus + fromFocus;
        Transform.LookAt(focus);
    }
}
