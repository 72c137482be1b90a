using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Shakes the camera by a damped spring. It steps at a fixed rate, so that it looks the same on every machine.</summary>
/// <remarks>Switching it on starts it from rest; it leaves the camera when its time is over.</remarks>
public sealed class BrixCameraShake : BrixCameraComponent
{
    private const float FrameRate = 1 / 60f;

    /// <summary>The acceleration with which the spring starts.</summary>
    public float force = 60;

    public float spring = 250;

    /// <summary>The share of its speed that the spring loses in a second.</summary>
    public float attenuation = 30;

    public float timescale = 1;

    private float lastRemainingTime;
    private float pull;
    private float velociy;
    private float accel;
    private float time;
    private CameraShakeType? started;

    public enum CameraShakeType
    {
        VerticalShake,
        HorizontalShake,
        SpinShake,
        ZoomShake,
    }

    public CameraShakeType Type { get; set; }

    public float ExistTime { get; set; } = 1;

    /// <summary>The camera's one shake, attached when it is missing.</summary>
    public static BrixCameraShake? AddCameraShake()
    {
        if (BrixRoot.BrixCamera is not BrixCamera camera)
            return null;

        // One that was ended in this very frame is still there.
        var shake = ComponentObject.Add<BrixCameraShake>(camera);
        shake.LifeOver = false;
        return shake;
    }

    /// <summary>Starts the camera's shake anew with these values.</summary>
    public static BrixCameraShake? Begin(float force, float spring, float attenuation, float existTime, CameraShakeType type)
    {
        if (AddCameraShake() is not { } shake)
        {
            Log.Warn("Shake component == null");
            return null;
        }

        shake.Enable = false;
        (shake.force, shake.spring, shake.attenuation) = (force, spring, attenuation);
        (shake.ExistTime, shake.Type) = (existTime, type);
        shake.Enable = true;
        return shake;
    }

    /// <summary>How far the spring is from rest.</summary>
    public float GetPull() => pull;

    public override void Update()
    {
        if (ExistTime < time)
        {
            OnDestroy();
            return;
        }

        for (lastRemainingTime += Time.Delta * timescale; lastRemainingTime >= FrameRate; lastRemainingTime -= FrameRate)
        {
            CalculateOffset();
            if (started is { } type && BrixCamera is { } camera)
                Write(type, camera);
        }
    }

    public override void OnEnabled()
    {
        time = pull = lastRemainingTime = velociy = 0;
        accel = force;
        started = Type;
    }

    public override void OnDisabled()
    {
        time = lastRemainingTime = 0;
        if (BrixCamera is not { } camera)
            return;

        camera.YOffset = camera.ZOffset = camera.XOffset = camera.RotateOffset = camera.ZoomOffset = 0;
        camera.ShakeOffset = Vector3.Zero;
    }

    public override void OnDestroy()
    {
        Enable = false;
        LifeOver = true;
    }

    private void CalculateOffset()
    {
        time += FrameRate;
        var speed = velociy + accel * FrameRate;
        pull += speed * FrameRate;
        accel = -spring * pull;
        velociy = speed * MathF.Max(0, 1 - attenuation * FrameRate);
    }

    private void Write(CameraShakeType type, BrixCamera camera)
    {
        switch (type)
        {
            case CameraShakeType.HorizontalShake:
                camera.XOffset = camera.ZOffset = pull;
                camera.ShakeOffset = Vector3.UnitX * pull;
                break;
            case CameraShakeType.SpinShake:
                camera.RotateOffset = pull;
                break;
            case CameraShakeType.ZoomShake:
                camera.ZoomOffset = pull;
                camera.ShakeOffset = camera.Camera.Transform.Forward * pull;
                break;
            default:
                camera.YOffset = pull;
                camera.ShakeOffset = Vector3.UnitY * pull;
                break;
        }
    }
}
