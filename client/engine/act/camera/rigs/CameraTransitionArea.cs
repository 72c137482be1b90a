using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>A circle on the ground that gives the camera another orbit when the hero crosses it.</summary>
public sealed class CameraTransitionArea : Behaviour
{
    /// <summary>Whether any area reacts.</summary>
    public static bool GlobalEnable = true;

    private static CameraControl? cameraControl;

    public ETransitionType etype;
    public float radius;
    public ETransitionDir edir;

    // The orbit to go to, each value with its delay and its duration; the angle in radians.
    public float trsRadiusValue, trsRadiusBegineTime, trsRadiusTimeLong;
    public float trsYValue, trsYBegineTime, trsYTimeLong;
    public float trsAngleValue, trsAngleBegineTime, trsAngleTimeLong;

    // Filled from the values above; a scene adds only an acceleration and a start speed.
    public TransitionParam trsRadius, trsY, trsAngle;

    // What the scene rig's values of these names become.
    public bool smooth = true;
    public float accelerateTime;
    public float accelerateScale = 1;
    public float accelerateTime2 = 30;
    public float accelerateScale2 = 1;

    /// <summary>Who is watched.</summary>
    public Transform? target;

    private bool isInArea;
    private Vector3 mLastTargetPos;

    public enum ETransitionType
    {
        /// <summary>Holds while the hero is inside; the camera goes home when he leaves.</summary>
        Circle,

        /// <summary>A gate: holds from when the hero passes in its direction.</summary>
        CircleDirt,
    }

    /// <summary>Right is the area's own x axis.</summary>
    public enum ETransitionDir
    {
        Right2Left,
        Left2Right,
    }

    /// <summary>Starts the camera as if the hero had walked there: with the nearest area that he would have passed.</summary>
    public static void ResetCameraParam(Vector3 heroPos, float smoothTime)
    {
        var passed = SceneObject.FindAll<CameraTransitionArea>()
            .Where(area => area.PointsItsWay(heroPos - area.Transform.Position))
            .MinBy(area => DistanceIgnoreY(heroPos, area.Transform.Position));
        if (passed is null || FindRig() is not { } rig)
            return;

        rig.SmoothRadius(passed.trsRadius.value, 0, smoothTime);
        rig.SmoothY(passed.trsY.value, 0, smoothTime);
        rig.SmoothAngle(float.RadiansToDegrees(passed.trsAngle.value), 0, smoothTime);
    }

    /// <summary>Whether the point is within the radius, its height counted too.</summary>
    public bool IsInArea(Vector3 pos) => Vector3.Distance(pos, Transform.Position) < radius;

    protected override void OnCreate()
    {
        // The rig is looked for in the first frame: now the one of the scene before may still be there.
        cameraControl = null;
        trsRadius = trsRadius.To(trsRadiusValue, trsRadiusBegineTime, trsRadiusTimeLong);
        trsY = trsY.To(trsYValue, trsYBegineTime, trsYTimeLong);
        trsAngle = trsAngle.To(trsAngleValue, trsAngleBegineTime, trsAngleTimeLong);
    }

    // The rig would keep its whole level in memory.
    protected override void OnDestroy() => cameraControl = null;

    protected override void OnUpdate()
    {
        if (!GlobalEnable)
            return;

        if (!cameraControl)
            cameraControl = FindRig();

        if (!cameraControl || !target)
            return;

        var place = target!.Position;
        if (DistanceIgnoreY(place, Transform.Position) < radius != isInArea)
        {
            isInArea = !isInArea;
            Cross(cameraControl!, place);
        }

        mLastTargetPos = place;
    }

    private static CameraControl? FindRig() => SceneObject.FindAll<CameraControl>().FirstOrDefault();

    private static float DistanceIgnoreY(Vector3 a, Vector3 b) => (a - b).Flat().Length();

    private void Cross(CameraControl rig, Vector3 place)
    {
        switch (etype)
        {
            case ETransitionType.Circle when isInArea:
            case ETransitionType.CircleDirt when PointsItsWay(place - (isInArea ? mLastTargetPos : Transform.Position)):
                rig.EnterArea(this);
                break;
            case ETransitionType.Circle:
                rig.LeaveArea(this);
                break;
        }
    }

    private bool PointsItsWay(Vector3 direction) => Vector3.Dot(direction, Transform.Right) > 0 == (edir == ETransitionDir.Left2Right);
}
