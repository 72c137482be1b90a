using Stage;

namespace BrixEngine;

// The way from one orbit to another: a channel each for radius, height, angle and orthographic size, on one clock.
public sealed partial class CameraControl
{
    private const float Reached = 0.001f;

    public float OrthographicSize;

    /// <summary>Before this time the transition's clock runs <see cref="accelerateScale"/> times as fast.</summary>
    public float accelerateTime;

    public float accelerateScale = 1;

    /// <summary>After this time it runs <see cref="accelerateScale2"/> times as fast.</summary>
    public float accelerateTime2 = 30;

    public float accelerateScale2 = 1;

    // Where the camera returns to from a transition area.
    private float cacheRadius;
    private float cacheY;
    private float cacheAngle;
    private bool cacheIsSmooth = true;

    private float sourceRadius = 5;
    private float sourceY = 5;
    private float sourceAngle;
    private float sourceOrSize;
    private TransitionParam transitionRadius;
    private TransitionParam transitionY;
    private TransitionParam transitionAngle;
    private TransitionParam transitionOrSize;
    private float curTime;
    private bool isOrthographicCamera;
    private CameraTransitionArea? mCurArea;

    /// <summary>The orbit at the end of the running transition; without one, the present orbit.</summary>
    public (float Radius, float Y, float Angle) RestingOrbit =>
        CurCameraBehaviourType == ECameraBehaviourType.ESmooth ? (transitionRadius.value, transitionY.value, transitionAngle.value) : (radius, Y, angle);

    /// <summary>Moves the radius to the value: after <paramref name="begin"/> seconds, within <paramref name="time"/>.</summary>
    public void SmoothRadius(float value, float begin, float time)
    {
        BeginTransition(withSize: true);
        transitionRadius = transitionRadius.To(value, begin, time);
    }

    public void SmoothY(float value, float begin, float time)
    {
        BeginTransition(withSize: true);
        transitionY = new() { value = value, beginTime = begin, timeLong = time };
    }

    /// <summary>Only for an orthographic camera.</summary>
    public void SmoothOrSize(float value, float begin, float time)
    {
        if (!isOrthographicCamera)
            return;

        BeginTransition(withSize: true);
        transitionOrSize = new() { value = value, beginTime = begin, timeLong = time };
    }

    /// <summary>Throws the camera to a height, where it stops.</summary>
    public void SmoothYAcceleration(float value, float begin, float time, float acceleration, float initialVelocity)
    {
        BeginTransition(withSize: false);
        transitionY = new() { value = value, beginTime = begin, timeLong = time, acceleration = acceleration, initialVelocity = initialVelocity };
    }

    /// <summary>Turns the short way to an angle in degrees.</summary>
    public void SmoothAngle(float value, float begin, float time)
    {
        BeginTransition(withSize: true);
        transitionAngle = transitionAngle.To(AngleGoal(float.DegreesToRadians(value), longWay: false), begin, time);
    }

    /// <summary>Turns the long way to an angle in degrees.</summary>
    public void SmoothAngle2(float value, float begin, float time)
    {
        BeginTransition(withSize: false);
        transitionAngle = transitionAngle.To(AngleGoal(float.DegreesToRadians(value), longWay: true), begin, time);
    }

    /// <summary>Moves the whole orbit; the angles in radians.</summary>
    public void Transition(float srcRadius, float srcY, float srcAngle, TransitionParam targetRadius, TransitionParam targetY, TransitionParam targetAngle)
    {
        (sourceRadius, sourceY, sourceAngle) = (srcRadius, srcY, srcAngle);
        (transitionRadius, transitionY) = (targetRadius, targetY);
        transitionAngle = targetAngle with { value = AngleGoal(targetAngle.value, longWay: false) };
        curTime = 0;
        CurCameraBehaviourType = ECameraBehaviourType.ESmooth;
    }

    public void EnterArea(CameraTransitionArea area)
    {
        (mCurArea, isSmooth) = (area, area.smooth);
        (accelerateTime, accelerateScale) = (area.accelerateTime, area.accelerateScale);
        (accelerateTime2, accelerateScale2) = (area.accelerateTime2, area.accelerateScale2);
        Transition(radius, Y, angle, area.trsRadius, area.trsY, area.trsAngle);
    }

    /// <summary>Takes the camera home, unless another area has been entered since.</summary>
    public void LeaveArea(CameraTransitionArea area)
    {
        if (area != mCurArea)
            return;

        isSmooth = cacheIsSmooth;
        Transition(radius, Y, angle, area.trsRadius with { value = cacheRadius }, area.trsY with { value = cacheY }, area.trsAngle with { value = cacheAngle });
    }

    /// <summary>Sets the orbit to which the camera returns from an area; the angle in radians.</summary>
    public void CacheValue(float radius, float y, float angle) => (cacheRadius, cacheY, cacheAngle) = (radius, y, NormalizeAngle(angle));

    private static bool IsAtGoal(float value, in TransitionParam channel) => MathF.Abs(channel.value - value) < Reached;

    /// <summary>Starts the clock from the present orbit. Channels that are not on their way already hold their values.</summary>
    private void BeginTransition(bool withSize)
    {
        withSize &= isOrthographicCamera;
        (sourceRadius, sourceY, sourceAngle, curTime) = (radius, Y, angle, 0);
        if (withSize)
            sourceOrSize = mCacheCamera!.OrthographicSize;

        if (CurCameraBehaviourType == ECameraBehaviourType.ESmooth)
            return;

        (transitionRadius.value, transitionY.value, transitionAngle.value) = (radius, Y, angle);
        if (withSize)
            transitionOrSize.value = sourceOrSize;

        CurCameraBehaviourType = ECameraBehaviourType.ESmooth;
    }

    private float AngleGoal(float wanted, bool longWay)
    {
        // The camera may have been turned round and round by hand.
        var goal = NormalizeAngle(wanted);
        goal += MathF.Tau * MathF.Round((sourceAngle - goal) / MathF.Tau);
        if (!longWay || MathF.Abs(sourceAngle - goal) >= MathF.PI)
            return goal;

        return sourceAngle > goal ? goal + MathF.Tau : goal - MathF.Tau;
    }

    private void AdvanceTransition()
    {
        var isSizeThere = !isOrthographicCamera || IsAtGoal(OrthographicSize, transitionOrSize);
        if (isSizeThere && IsAtGoal(radius, transitionRadius) && IsAtGoal(Y, transitionY) && IsAtGoal(angle, transitionAngle))
        {
            // A channel stops a little short of its goal. Angles are cut to whole degrees, and the next way would lose one for it.
            (radius, Y, angle) = (transitionRadius.value, transitionY.value, transitionAngle.value);
            NextCameraBehaviour();
            curTime = 0;
            return;
        }

        var pace = curTime > accelerateTime2 ? accelerateScale2 : curTime < accelerateTime ? accelerateScale : 1;
        curTime += pace * Time.SmoothDelta;
        if (IsMoving(radius, transitionRadius))
            radius = Blend(sourceRadius, transitionRadius);

        if (IsMoving(Y, transitionY))
            Y = transitionY.acceleration == 0 ? Blend(sourceY, transitionY) : ThrownHeight();

        if (IsMoving(angle, transitionAngle))
            angle = Blend(sourceAngle, transitionAngle);

        if (isOrthographicCamera && IsMoving(OrthographicSize, transitionOrSize))
            mCacheCamera!.OrthographicSize = OrthographicSize = Blend(sourceOrSize, transitionOrSize);

        Place(zoom: 0);
    }

    private bool IsMoving(float value, in TransitionParam channel) => curTime > channel.beginTime && !IsAtGoal(value, channel);

    private float Blend(float source, in TransitionParam channel) =>
        channel.timeLong > 0 ? float.Lerp(source, channel.value, MathF.Min(1, (curTime - channel.beginTime) / channel.timeLong)) : channel.value;

    private float ThrownHeight()
    {
        var time = curTime - transitionY.beginTime;
        var height = sourceY + transitionY.initialVelocity * time + 0.5f * transitionY.acceleration * time * time;
        return sourceY > transitionY.value ? MathF.Max(height, transitionY.value) : MathF.Min(height, transitionY.value);
    }
}
