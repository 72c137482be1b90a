using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Keeps the main camera of the scene in use, or an empty one as long as there is none, and passes orders on to its rigs and its light face.</summary>
public sealed partial class BrixCamera : ComponentObject, IBrixCamera
{
    public const int CLIP_NONE = 0;
    public const int CLIP_LEFT = 1;
    public const int CLIP_RIGHT = 2;
    public const int CLIP_TOP = 4;
    public const int CLIP_BOTTOM = 8;
    public const int CLIP_FAR = 16;
    public const int CLIP_NEAR = 32;

    private const string MainCameraTag = "MainCamera";
    private const int HiddenLayers = 1 << LayerDef.UI | 1 << LayerDef._3DUI | 1 << LayerDef.UIMODEL | 1 << LayerDef.LIGHT_FACE | 1 << LayerDef.Walk_Surface;

    private Camera _camera = CreateDefCamera();

    public Action<Camera>? OnMainCameraReseted { get; set; }

    public Camera Camera { get => _camera; set => SetCamera(value); }

    public float Far { get => _camera.Far; set => _camera.Far = value; }

    public float Near { get => _camera.Near; set => _camera.Near = value; }

    public Vector3 Position { get => trans.Position; set => trans.Position = value; }

    public Quaternion Rotation { get => trans.Rotation; set => trans.Rotation = value; }

    private Transform trans => _camera.Transform;

    /// <summary>A camera that draws nothing.</summary>
    public static Camera CreateDefCamera()
    {
        var holder = new SceneObject("default_camera") { Tag = MainCameraTag };
        holder.KeepAcrossScenes();
        var camera = holder.Add<Camera>();
        camera.CullingMask = 0;
        return camera;
    }

    /// <summary>Uses another camera. The rigs and the light face are not looked for on it.</summary>
    public void SetCamera(Camera? cam)
    {
        if (!cam || cam == _camera)
            return;

        DestroyCamera(StageObject.Destroy);
        _camera = cam!;
    }

    /// <summary>Takes over the main camera of the scene that has been loaded.</summary>
    public void EnterScene()
    {
        DestroyCamera(StageObject.Destroy);
        _camera = Camera.Main ?? CreateDefCamera();
        _camera.CullingMask = ~HiddenLayers;
        if (trans.Parent is null)
            _camera.SceneObject.KeepAcrossScenes();

        OnMainCameraReseted?.Invoke(_camera);
        FindRigs();
        RemoveAllPostEffect();
        foreach (var component in GetComponents<BrixCameraComponent>())
            component.EnterScene();

        if (BrixRoot.SceneImp.Hero is { ResStatus: ResStatus.OK } hero)
            LookAt(hero);
    }

    public void LeaveScene()
    {
        DestroyCamera(StageObject.DestroyNow);
        _camera = CreateDefCamera();
    }

    public override void Update()
    {
        base.Update();
        LoseEndedTarget();
        UpdatePostEffects();
    }

    public void LookAt(Vector3 pos, Vector3 up) => trans.LookAt(pos, up);

    public void Shake(float force, float spring, float attenuation, float existTime, int iShakeType) =>
        BrixCameraShake.Begin(force, spring, attenuation, existTime, (BrixCameraShake.CameraShakeType)iShakeType);

    /// <summary>Shares of the picture from its lower left, and the distance in front of the camera.</summary>
    public Vector3 WorldToViewportPoint(Vector3 point) => _camera.WorldToViewport(point);

    /// <summary>The sides of the view beyond which the point lies, a bit each.</summary>
    public int ClipWorldPos(Vector3 pos)
    {
        var seen = WorldToViewportPoint(pos);
        var across = seen.X < 0 ? CLIP_LEFT : seen.X > 1 ? CLIP_RIGHT : CLIP_NONE;
        var upright = seen.Y < 0 ? CLIP_BOTTOM : seen.Y > 1 ? CLIP_TOP : CLIP_NONE;
        var depth = seen.Z < Near ? CLIP_NEAR : seen.Z > Far ? CLIP_FAR : CLIP_NONE;
        return across | upright | depth;
    }

    public bool IsPosVisible(Vector3 pos) => ClipWorldPos(pos) == CLIP_NONE;

    /// <summary>Whether the point is neither above nor below the picture.</summary>
    public bool IsPosZVisible(Vector3 pos) => WorldToViewportPoint(pos).Y is > 0 and < 1;

    /// <summary>False for a flat box, and for one whose corners all lie beyond the same side of the view.</summary>
    public bool IsAABBVisible(Bounds aabb)
    {
        if (MathUtil.IsBoundsInvalide(aabb))
            return false;

        var shared = ~CLIP_NONE;
        for (var corner = 0; corner < 8 && shared != CLIP_NONE; corner++)
            shared &= ClipWorldPos(aabb.Min + aabb.Size * new Vector3(corner & 1, corner >> 1 & 1, corner >> 2));

        return shared == CLIP_NONE;
    }

    private void DestroyCamera(Action<StageObject> destroy)
    {
        if (!_camera)
            return;

        // During its intro the camera hangs below the hero, who may live on.
        GetCameraControl()?.StopAnimation();
        destroy(_camera.SceneObject);
    }
}
