using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Takes the camera from its rig, flies it along a curve, and gives it back.</summary>
public sealed class BrixCameraCurve : BrixCameraComponent
{
    public const string ASSET_NAME = ".asset";

    private bool mInited;
    private CurveHolderNew? mCurveHolder;
    private Vector3 startPos;
    private Quaternion startQuat = Quaternion.Identity;
    private (string Name, StageObject? Asset) borrowed;

    public BrixCameraCurve() => Enable = false;

    /// <summary>Seconds of the flight.</summary>
    public float CurveTime { get; private set; }

    /// <summary>A new player on the camera; none while it has one.</summary>
    public static BrixCameraCurve? AddCameraCurve() =>
        BrixRoot.BrixCamera is BrixCamera camera && Array.TrueForAll(camera.GetComponents<BrixCameraCurve>(), static player => player.LifeOver)
            ? camera.AddComponent<BrixCameraCurve>()
            : null;

    /// <summary>The name of a curve's asset.</summary>
    public static string AssetOf(string curveName) => curveName.Contains(ASSET_NAME, StringComparison.Ordinal) ? curveName : curveName + ASSET_NAME;

    /// <summary>Flies the curve as soon as it is there.</summary>
    /// <param name="time">Milliseconds to skip.</param>
    public void Play(string curveName, float time = 0)
    {
        Init(curveName, time);
        BrixCamera?.DisableMoveCameras();
        Enable = true;
    }

    /// <summary>Asks for the curve without starting the flight.</summary>
    /// <param name="time">Milliseconds to skip.</param>
    public void Init(string curveName, float time = 0)
    {
        CurveTime = time / 1000;
        BrixRootCore.ResMgr.GetAsset(AssetOf(curveName), OnLoadCurveAsset);
    }

    /// <summary>Takes the camera as it stands.</summary>
    public void Init(CurveHolderNew? ch)
    {
        var camera = BrixRoot.BrixCamera;
        camera.DisableMoveCameras();
        mCurveHolder = ch;
        CurveTime += Time.Delta;
        (startPos, startQuat) = (camera.Position, camera.Camera.Transform.LocalRotation);
    }

    /// <summary>Makes ready for a curve that is at hand.</summary>
    public void Start(CurveHolderNew? ch)
    {
        Init(ch);
        mInited = true;
    }

    public void OnLoadCurveAsset(string curveName, StageObject? obj)
    {
        GiveBack();
        borrowed = (curveName, obj);
        if (LifeOver)
            GiveBack();
        else
            Start(obj as CurveHolderNew);
    }

    /// <summary>Gives the camera back; only once, since another flight may have it by then.</summary>
    public void Stop()
    {
        if (LifeOver)
            return;

        (LifeOver, Enable) = (true, false);
        GiveBack();
        BrixRoot.BrixCamera.ResetToDefault();
    }

    public override void Update()
    {
        if (!mInited)
            return;

        if (mCurveHolder is not { IsDestroyed: false } curve || curve.TimeOut(CurveTime))
        {
            Stop();
            return;
        }

        var (position, rotation) = (curve.GetPositionByType(CurveTime), curve.GetRotationByType(CurveTime));
        var camera = BrixRoot.BrixCamera.Camera.Transform;
        camera.Position = curve.isLocal ? position + startPos : position;
        camera.LocalRotation = curve.isLocal ? Rotations.Normalise(rotation) * startQuat : rotation;
        CurveTime += Time.Delta;
    }

    private void GiveBack()
    {
        if (borrowed.Asset is not null)
            BrixRootCore.ResMgr.ReleaseAsset(borrowed.Name, borrowed.Asset);

        borrowed = default;
    }
}
