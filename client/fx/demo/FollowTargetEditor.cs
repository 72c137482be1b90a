/*
 * Circles a camera around target by two angles and a distance, each kept as a pair: the value in
 * use and the goal that it glides to. OnUpdate first places the camera by the values in use, then
 * lets UpdateZoom and UpdateRot read the input, shift the goals and draw the values after them, so
 * input shows in the next frame. Both methods rely on dt, which OnUpdate sets before it calls
 * them. PlayerControl and QualitySetting hand in the target.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A camera on an orbit for test scenes: the right button or one finger turns it, the wheel or two fingers bring it nearer.</summary>
[ForScripts]
public sealed class FollowTargetEditor : Behaviour
{
    /// <summary>
    /// Caps a slow frame at about 0.03 seconds: at the default SmoothTime, Approach then covers at
    /// most 4 / 33 of the gap, and cannot shoot past its goal.
    /// </summary>
    private const float fMaxDT = 1 / 33f;
    /// <summary>
    /// At -90 the camera is level with the focus, at -150 below it. At 0 it would stand exactly
    /// overhead, where mDegree no longer changes its place.
    /// </summary>
    private const float LowestPitch = -150, HighestPitch = -1;
    private const float PixelsAnAxis = 25;

    public SceneObject? target;
    public bool RotateMoreFree = true;
    public float mDistance = 7, mTargetDistance = 7;
    public float mDegree, mTargetDegree;

    /// <summary>Degrees from straight above.</summary>
    public float mPitch = -45, mTargetPitch = -45;

    public float MAXDISTANCE = 22, MINDISTANCE = 1;
    public float FOCUSHEIGHT = 2;

    /// <summary>The larger, the sooner it arrives.</summary>
    public float SmoothTime = 4;

    /// <summary>Fingers zoom out only while this is below 10, and in only while it is above 1.</summary>
    public float distance = 5;

    public float zoomSpeed = 1;
    public float rotateSpeedX = 200, rotateSpeedY = 100;

    private float dt;
    private Vector2 oldPosition, oldPosition1, oldPosition2;

    public Vector3 GetTrueTarPos() => target!.Transform.Position + Vector3.UnitY * FOCUSHEIGHT;

    protected override void OnUpdate()
    {
        // GetTrueTarPos uses the target without a check of its own, so this has to come first.
        if (!target)
            return;

        dt = MathF.Min(Time.Delta, fMaxDT);
        var focus = GetTrueTarPos();
        DebugView.DrawLine(Transform.Position, focus, new Color(1, 0, 0));
        var (sinPitch, cosPitch) = MathF.SinCos(float.DegreesToRadians(mPitch));
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(mDegree));
        // With mPitch -45, mDegree 0 and mDistance 7 the offset is (0, 4.95, -4.95).
        Transform.Position = focus + mDistance * new Vector3(sinPitch * sin, cosPitch, sinPitch * cos);
        Transform.LookAt(focus);
        UpdateZoom();
        if (RotateMoreFree)
            UpdateRot();
    }

    private static bool IsEnlarge(Vector2 old1, Vector2 old2, Vector2 new1, Vector2 new2) => Vector2.Distance(old1, old2) < Vector2.Distance(new1, new2);

    private void UpdateZoom()
    {
        mTargetDistance -= MathF.Sign(Input.Axis("Mouse ScrollWheel")) * zoomSpeed;
        if (Input.Touches is [var first, var second, ..] && (first.Phase == TouchPhase.Moved || second.Phase == TouchPhase.Moved))
            Pinch(first.Position, second.Position);

        // Math.Clamp throws if MINDISTANCE is above MAXDISTANCE.
        mTargetDistance = Math.Clamp(mTargetDistance, MINDISTANCE, MAXDISTANCE);
        mDistance = Math.Clamp(Approach(mDistance, mTargetDistance), MINDISTANCE, MAXDISTANCE);
    }

    private void Pinch(Vector2 first, Vector2 second)
    {
        var widens = IsEnlarge(oldPosition1, oldPosition2, first, second);
        (oldPosition1, oldPosition2) = (first, second);
        if (widens ? distance >= 10 : distance <= 1)
            return;

        mTargetDistance += widens ? zoomSpeed : -zoomSpeed;
        Log.Info(widens ? "zoom+" : "zoom-");
    }

    private void UpdateRot()
    {
        var axes = Input.IsMouseDown(1) ? new Vector2(Input.Axis("Mouse X"), Input.Axis("Mouse Y")) : Vector2.Zero;
        if (Input.Touches is [var touch])
            axes = Drag(touch) ?? axes;

        if (axes != Vector2.Zero)
        {
            // The goal is not wrapped at 360, so the glide has no jump to cross there.
            mTargetDegree += axes.X * rotateSpeedX * dt;
            mTargetPitch = Math.Clamp(mTargetPitch - axes.Y * rotateSpeedY * dt, LowestPitch, HighestPitch);
        }

        // Runs without input too, so that a turn glides to its end after the release.
        mDegree = Approach(mDegree, mTargetDegree);
        mPitch = Math.Clamp(Approach(mPitch, mTargetPitch), LowestPitch, HighestPitch);
    }

    /// <summary>The axes of a finger that has moved.</summary>
    private Vector2? Drag(Touch touch)
    {
        // Y is flipped here and once more on return: a move of 50 in both touch coordinates gives
        // the axes (2, 2).
        var fromTop = touch.Position with { Y = Screen.Size.Y - touch.Position.Y };
        if (touch.Phase == TouchPhase.Began)
            oldPosition = fromTop;

        if (touch.Phase != TouchPhase.Moved)
            return null;

        (var change, oldPosition) = (fromTop - oldPosition, fromTop);
        Log.Info($"x:{change.X}");
        Log.Info($"y:{change.Y}");
        return new Vector2(change.X, -change.Y) / PixelsAnAxis;
    }

    private float Approach(float current, float goal) => current - (current - goal) * dt * SmoothTime;
}
