using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>Switches the effects that lie over the whole view of the scene.</summary>
[ForScripts]
public sealed class ShaderMod
{
    /// <summary>The blurred view is drawn that much smaller in each direction.</summary>
    private const int BlurScale = 4;

    private bool isMotionBlurOn;
    private Material? motionBlur, blend;
    private RenderTexture? lastTexture, scenarioTexture;
    private SceneObject? scenarioView;

    public static ShaderMod Instance { get; } = new();

    /// <summary>How many have asked for the view of a ghost.</summary>
    public int ActiveCount { get; private set; }

    /// <summary>What takes the scenario's view, during a cut.</summary>
    internal Camera? ScenarioCamera => scenarioView ? scenarioView!.Get<Camera>() : null;

    internal bool IsBlendOn { get; private set; }

    /// <summary>The chain of effects of the present scene's camera, made when the scene has none.</summary>
    /// <remarks>The farm has no light face, and must not get one: that would bring two more cameras, a glow and a sky.</remarks>
    private static RenderImage? Chain => LightFaceEffect.SingletonInst?.RenderImageInst ?? (Camera.Main is { } camera ? RenderImage.On(camera.SceneObject) : null);

    public void StartLowHpShader() => Add<LowHp>();

    public void StopLowHpShader() => Remove<LowHp>();

    public void StartSoulShader()
    {
        ActiveCount++;
        Add<Soul>();
    }

    public void StopSoulShader()
    {
        if (ActiveCount == 0)
            return;

        ActiveCount--;
        if (ActiveCount == 0)
            Remove<Soul>();
    }

    /// <summary>What is seen leaves a trail.</summary>
    public void StartMotionBlurShader()
    {
        if (isMotionBlurOn)
            return;

        if (motionBlur is null && Shader.Find("Brix/ImageEffect/MotionBlur") is { } shader)
        {
            motionBlur = new Material(shader);
            motionBlur.Set("_MaskTex", BuiltIn.Load<Texture>("MotionBlurMask"));
        }

        isMotionBlurOn = true;
        Chain?.AddImageEffect(BlurMotion);
    }

    public void StopMotionBlurShader()
    {
        isMotionBlurOn = false;
        Chain?.RemoveImageEffect(BlurMotion);
    }

    /// <summary>Puts the scene out of focus, behind a screen that asks for it.</summary>
    public void StartBlendShader()
    {
        if (IsBlendOn)
            return;

        if (blend is null && Shader.Find("Hidden/Blend") is { } shader)
            blend = new Material(shader);

        IsBlendOn = true;
        Chain?.AddImageEffect(Blur);
    }

    public void StopBlendShader()
    {
        IsBlendOn = false;
        Chain?.RemoveImageEffect(Blur);
    }

    /// <summary>Lets the scenario's view, taken from behind, come over the present one.</summary>
    public void StartScenarioCutShader()
    {
        if (scenarioView)
            return;

        var main = BrixRoot.BrixCamera.Camera;
        scenarioTexture = FitScreen(scenarioTexture, "_Scenario_Texture", depthBits: 16);
        main.SceneObject.Add<CutscenesEffect>().m2ndTex = scenarioTexture;

        scenarioView = new SceneObject("scenario camera", main.SceneObject.Parent);
        var place = scenarioView.Transform;
        (place.Position, place.LocalRotation, place.LocalScale) = (main.Transform.Position, Rotations.FromEuler(0, 180, 0), main.Transform.LocalScale);
        var camera = scenarioView.Add<Camera>();
        camera.CopySettings(main);
        camera.CullingMask = (main.CullingMask | 1 << LayerDef.Scenario) & ~(1 << LayerDef.OtherPlayer);
        (camera.Target, camera.Order) = (scenarioTexture, main.Order - 1);
    }

    public void StopScenarioCutShader()
    {
        StageObject.Destroy(scenarioView);
        StageObject.Destroy(BrixRoot.BrixCamera.Camera.Get<CutscenesEffect>());
    }

    private static void Add<T>()
        where T : ShaderImageEffect, new() => Camera.Main?.SceneObject.GetOrAdd<T>();

    private static void Remove<T>()
        where T : ShaderImageEffect => StageObject.Destroy(Camera.Main?.Get<T>());

    /// <summary>The texture if it still has the size of the screen, else a new one.</summary>
    private static RenderTexture FitScreen(RenderTexture? texture, string name, int depthBits)
    {
        var (width, height) = ((int)Camera.ScreenSize.X, (int)Camera.ScreenSize.Y);
        if (texture?.Width == width && texture.Height == height)
            return texture;

        StageObject.Destroy(texture);
        return new RenderTexture(width, height, depthBits, name);
    }

    private void BlurMotion(RenderTexture source, RenderTexture target)
    {
        if (motionBlur is null)
            return;

        var last = FitScreen(lastTexture, "_Last_Texture_Target", depthBits: 0);
        if (last != lastTexture)
            Rendering.Copy(source, lastTexture = last);

        // The last picture cannot be read and written at once.
        var mixed = RenderTexture.Borrow(lastTexture.Width, lastTexture.Height);
        motionBlur.Set("_LastTex", lastTexture);
        Rendering.Copy(source, mixed, motionBlur);
        Rendering.Copy(mixed, lastTexture);
        Rendering.Copy(mixed, target);
        RenderTexture.Return(mixed);
    }

    private void Blur(RenderTexture source, RenderTexture target)
    {
        if (blend is not null)
            BlurFilter.Blur(source, target, blend, BlurScale);
    }
}
