using System.Collections;
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Beside a camera: shows the device's camera behind what it draws, and takes photos of both.</summary>
[ForScripts]
public sealed class PhotoCam : Behaviour, IImageEffect
{
    private const int PicturesASecond = 12;

    private static readonly int background = ShaderProperty.Number("_BGTexture"), uvOffset = ShaderProperty.Number("uvOffset");

    public string AlbumName = "Orbelune";
    public Action? OnPhotoEnd;

    private Material? mBlendMat;
    private string deviceName = "";
    private DeviceCamera? mCameraTex;
    private int CameraIdx;
    private int deviceCount;
    private CameraPermission? permission;

    /// <summary>Left, right, bottom and top of the picture: some cameras of telephones deliver it mirrored or upside down.</summary>
    private Vector4 Edges => CameraIdx switch
    {
        1 when OperatingSystem.IsAndroid() => new Vector4(1, 0, 0, 1),
        0 when OperatingSystem.IsIOS() => new Vector4(0, 1, 1, 0),
        _ => new Vector4(0, 1, 0, 1),
    };

    /// <summary>0 until the player has allowed the use of them.</summary>
    public int DevicesCount() => deviceCount;

    /// <summary>Takes the other one of the first two cameras.</summary>
    public void ChangeCamera()
    {
        if (deviceCount < 2)
            return;

        CameraIdx = 1 - CameraIdx;
        if (permission is { IsGranted: true })
            Open(DeviceCamera.Names);
    }

    /// <summary>Saves this frame's picture in the album.</summary>
    public void OnPhote()
    {
        if (deviceCount == 0 || !IsActive)
            return;

        mCameraTex?.Pause();
        StartRoutine(getTexture());
    }

    public IEnumerator getTexture()
    {
        yield return Wait.EndOfFrame;
        PhotoAlbum.SaveScreen("Screenshot", AlbumName, tellsSaved: true);
        if (IsActive)
            mCameraTex?.Play();

        OnPhotoEnd?.Invoke();
    }

    [NativeOnly]
    public void Apply(RenderTexture source, RenderTexture target)
    {
        if (mBlendMat is null)
        {
            Rendering.Copy(source, target);
            return;
        }

        mBlendMat.Set(background, mCameraTex?.Picture);
        mBlendMat.Set(uvOffset, Edges);
        Rendering.Copy(source, target, mBlendMat);
    }

    protected override void OnStart()
    {
        Get<Camera>()?.Background = Color.Clear;
        mBlendMat = Shader.Find("Brix/CameraBlend") is { } shader ? new Material(shader) : null;
        permission = DeviceCamera.AskPermission();
        StartRoutine(AwaitPermission());
    }

    protected override void OnEnable()
    {
        mCameraTex?.Play();
        // Hiding the object has ended the wait.
        if (permission is not null && mCameraTex is null)
            StartRoutine(AwaitPermission());
    }

    protected override void OnDisable()
    {
        StopAllRoutines();
        mCameraTex?.Stop();
    }

    protected override void OnDestroy()
    {
        permission?.Dispose();
        Destroy(mBlendMat);
    }

    private IEnumerator AwaitPermission()
    {
        yield return permission;
        if (!permission!.IsGranted)
            yield break;

        var names = DeviceCamera.Names;
        deviceCount = names.Count;
        Open(names);
    }

    private void Open(IReadOnlyList<string> names)
    {
        deviceName = names[Math.Min(CameraIdx, names.Count - 1)];
        mCameraTex?.Stop();
        mCameraTex = new DeviceCamera(deviceName, (int)Screen.Size.X, (int)Screen.Size.Y, PicturesASecond);
        if (IsActive)
            mCameraTex.Play();
    }
}
