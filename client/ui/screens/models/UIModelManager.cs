using System.Numerics;
using Stage;

/// <summary>Draws models into one picture that screens can show. They stand before a camera of their own, far below the game.</summary>
[BrixGame.ForScripts]
public class UIModelManager
{
    /// <summary>The layer of models that are dragged in a screen.</summary>
    public const string DragLayer = "DragModel";

    private const int PictureSize = 512;

    public static Vector3 CommonOffset = new(0, -100, 0);

    public int modelSizeCoefficient = 60000, monsterSizeCoefficient = 22000;

    private static UIModelManager? _instance;

    private RenderTexture? rt;
    private UIModelCamera? modelCamera;
    private Camera? camera;

    public static UIModelManager GetInstance()
    {
        _instance ??= new UIModelManager();
        _instance.init();
        return _instance;
    }

    public void init()
    {
        if (!rt)
            rt = new RenderTexture(PictureSize, PictureSize, depthBits: 1, "models") { IsCoarse = true };
        if (camera)
            return;
        camera = SceneObject.Find("UI_ModelCamera")?.Get<Camera>();
        if (camera is null)
        {
            Log.Error("load renderTexture error !!!!!!!!!");
            return;
        }

        (camera.Aspect, camera.OrthographicSize, camera.Far) = (1, 1.7f, 5);
        camera.CullingMask = 1 << LayerDef.Default | 1 << LayerDef.Animal | 1 << LayerDef.Player | 1 << LayerDef.Effect;
        (camera.Clear, camera.Background, camera.Target) = (CameraClear.Color, new Color(0, 0, 0, 0), rt);
        camera.Transform.Position = CommonOffset;
        modelCamera = camera.SceneObject.GetOrAdd<UIModelCamera>();
        modelCamera.camera = camera;
        camera.Enabled = modelCamera.Enabled = false;
    }

    public RenderTexture GetRenderTexture() => rt!;

    /// <summary>Puts a model before the camera, facing it.</summary>
    public void AddObject(SceneObject model, Vector3 offset)
    {
        model.Transform.Position = camera!.Transform.Position + offset;
        model.Transform.LocalScale = Vector3.One;
        model.Transform.LocalEuler = new Vector3(0, 180, 0);
    }

    /// <summary>One more wants the picture anew in every frame.</summary>
    public void AddAliveCount()
    {
        if (modelCamera && modelCamera!.aliveCount >= 0)
            modelCamera.aliveCount++;
    }

    public void SubtractAliveCount()
    {
        if (modelCamera && modelCamera!.aliveCount > 0)
            modelCamera.aliveCount--;
    }

    public void SetOrthographic(bool orthographic) => camera?.IsOrthographic = orthographic;

    /// <summary>Draws the picture once.</summary>
    public void RenderModelToTexture()
    {
        if (camera)
            camera!.Render(modelCamera!.useShader, modelCamera.replacebyTag);
    }
}
