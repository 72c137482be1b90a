using Stage;

namespace BrixEngine.Implement;

/// <summary>Keeps the main camera of the scene in use, or an empty one as long as there is none.</summary>
public sealed class BrixCamera : ComponentObject, IBrixCamera
{
    private const string MainCameraTag = "MainCamera";

    private static readonly int hiddenLayers = 1 << Layers.UI | 1 << Layers.UI3D | 1 << Layers.UIModel | 1 << Layers.LightFace | 1 << Layers.WalkSurface;

    private Camera camera = CreateDefCamera();

    public Action<Camera>? OnMainCameraReseted { get; set; }

    public Camera Camera
    {
        get => camera;
        set
        {
            if (!value || value == camera)
                return;

            DestroyCamera();
            camera = value;
        }
    }

    /// <summary>Takes over the main camera of the scene that has been loaded.</summary>
    public void EnterScene()
    {
        DestroyCamera();
        var main = Camera.Main ?? CreateDefCamera();
        main.CullingMask = ~hiddenLayers;
        if (main.Transform.Parent is null)
            main.SceneObject.KeepAcrossScenes();

        camera = main;
        OnMainCameraReseted?.Invoke(main);
    }

    private static Camera CreateDefCamera()
    {
        var holder = new SceneObject("default_camera") { Tag = MainCameraTag };
        holder.KeepAcrossScenes();
        var camera = holder.Add<Camera>();
        camera.CullingMask = 0;
        return camera;
    }

    private void DestroyCamera()
    {
        if (camera)
            StageObject.Destroy(camera.SceneObject);
    }
}
