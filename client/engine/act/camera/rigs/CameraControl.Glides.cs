using System.Collections;
using System.Numerics;
using Stage;

namespace BrixEngine;

// The field of view and the two offsets glide to new values in routines, whatever mode the rig is in.
public sealed partial class CameraControl
{
    private const float FovStep = 0.2f;
    private const float NearEnough = 0.01f;

    private static readonly Wait pause = Wait.Seconds(0.01f);

    public Vector3 offSetAdjustTarget;

    private Vector3 offSetTarget;
    private float targetFov = -1;
    private int fovGlides;

    /// <summary>The camera's field of view. A new one is reached in steps, the last of which may pass it.</summary>
    [NoTemplate]
    public float Fov { get => mCacheCamera?.FieldOfView ?? 0; set => setFov(value); }

    /// <summary>The field of view at the end of the running glide; without one, the present one.</summary>
    public float RestingFov => fovGlides > 0 ? targetFov : Fov;

    public float OffsetSmoothTime { get; set; }

    public float OffSetAdjustSmoothTime { get; set; }

    /// <summary>Glides <see cref="offSet"/> to the value within <see cref="OffsetSmoothTime"/>.</summary>
    public Vector3 OffsetSmoothTo
    {
        set
        {
            offSetTarget = value;
            StopRoutine(nameof(offsetSmoothTo));
            StartRoutine(offsetSmoothTo(), nameof(offsetSmoothTo));
        }
    }

    /// <summary>Glides <see cref="offSetAdjust"/> to the value within <see cref="OffSetAdjustSmoothTime"/>.</summary>
    public Vector3 OffSetAdjustSmoothTo
    {
        set
        {
            offSetAdjustTarget = value;
            StopRoutine(nameof(offSetAdjustSmoothTo));
            StartRoutine(offSetAdjustSmoothTo(), nameof(offSetAdjustSmoothTo));
        }
    }

    public void setFov(float fov)
    {
        targetFov = fov;
        if (mCacheCamera is { } camera && camera.FieldOfView != fov)
            StartRoutine(fov > camera.FieldOfView ? AddFov(camera) : SubFov(camera));
    }

    private IEnumerator AddFov(Camera camera)
    {
        fovGlides++;
        while (targetFov > camera.FieldOfView)
        {
            camera.FieldOfView += FovStep;
            yield return pause;
        }

        fovGlides--;
    }

    private IEnumerator SubFov(Camera camera)
    {
        fovGlides++;
        while (targetFov < camera.FieldOfView)
        {
            camera.FieldOfView -= FovStep;
            yield return pause;
        }

        fovGlides--;
    }

    private IEnumerator offsetSmoothTo()
    {
        var (origin, clock) = (offSet, 0f);
        while (Vector3.Distance(offSet, offSetTarget) > NearEnough)
        {
            clock += Time.SmoothDelta;
            OffsetSmoothTime = MathF.Max(OffsetSmoothTime, 0.03f);
            offSet = Vector3.Lerp(origin, offSetTarget, MathF.Min(1, clock / OffsetSmoothTime));
            yield return pause;
        }

        offSet = offSetTarget;
    }

    private IEnumerator offSetAdjustSmoothTo()
    {
        var (origin, clock) = (offSetAdjust, 0f);
        while (Vector3.Distance(offSetAdjust, offSetAdjustTarget) > NearEnough)
        {
            clock += Time.SmoothDelta;
            if (OffSetAdjustSmoothTime < 0.001f)
            {
                Log.Error("camera offSetAdjustSmoothTo time can not be zero");
                OffSetAdjustSmoothTime = 1;
            }

            offSetAdjust = Vector3.Lerp(origin, offSetAdjustTarget, MathF.Min(1, clock / OffSetAdjustSmoothTime));
            yield return pause;
        }

        offSetAdjust = offSetAdjustTarget;
    }
}
