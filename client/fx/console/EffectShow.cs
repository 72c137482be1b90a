using System.Numerics;
using Stage;
using Utils;
using static BrixGame.EffectCameraMod.EffectType;

namespace BrixGame;

/// <summary>The console's words for what is laid over the picture: its effects, one at a time, and the film.</summary>
[ForScripts]
public sealed class EffectShow
{
    /// <summary>Seconds in which an effect with a strength comes.</summary>
    private const float RiseTime = 1.5f;

    /// <summary>The share of the view that a cut shows.</summary>
    private const float CloseUp = 0.5f;

    private readonly OrderedDictionary<string, Effect> effects;
    private DissolveMod? dissolve;
    private RenderTexture? burning;
    private Effect? shown;

    private EffectShow() => effects = new()
    {
        ["blur"] = Rising(EffectType_Blur_Radial_Fast, 0.2f),
        ["hardlight"] = Rising(EffectType_HardLight, 1),
        ["blood"] = Added(EffectType_Blood, 0.7f, 0.7f),
        ["black"] = Rising(EffectType_RGBChange2Black, 0.7f),
        ["white"] = Rising(EffectType_RGBChange2White, 0.6f),
        ["mirror"] = Added(EffectType_MirrirChange),
        ["grey"] = Rising(EffectType_GrayScale, 1),
        ["eyes"] = Added(EffectType_EyeVision),
        ["hurt"] = new(Shaders.StartLowHpShader, Shaders.StopLowHpShader),
        ["soul"] = new(Shaders.StartSoulShader, Shaders.StopSoulShader),
        ["trail"] = new(Shaders.StartMotionBlurShader, Shaders.StopMotionBlurShader),
        ["cut"] = new(CutToCloseUp, Shaders.StopScenarioCutShader),
        ["dissolve"] = new(BurnPicture, null),
        ["telescope"] = Placed<Telescope>(),
        ["soft"] = Placed<DownsampleBlurFilter>(),
        ["water"] = new(Dive, null),
        ["off"] = new(null, null),
    };

    private static EffectCameraMod Filters => EffectCameraMod.GetInstance();

    private static ShaderMod Shaders => ShaderMod.Instance;

    public static void AddWords()
    {
        var show = new EffectShow();
        GmWords.Add("effect TYPE", $"Lays an effect over the picture, in place of the last one.\\n\\n{show.Names}\\n\\nWater needs a level.", show.Switch, GmCategory.Picture);
        GmWords.Add("film", "Shows the opening film.", static _ => PlayFilm(), GmCategory.Picture);
    }

    private string Names => string.Join(", ", effects.Keys);

    private static void PlayFilm() => Main.Inst?.SceneObject.GetOrAdd<VideoPlayer>();

    private static Effect Added(EffectCameraMod.EffectType type, params float[] values) => new(() => Filters.AddEffect(type, values), () => Filters.CloseEffect(type));

    private static Effect Rising(EffectCameraMod.EffectType type, float strength) =>
        new(() => Filters.SetEffectParameter(type, RiseTime, 0, strength, endCloseEffect: false), () => Filters.CloseEffect(type));

    /// <summary>One that waits on the scenes' cameras, switched off.</summary>
    private static Effect Placed<T>()
        where T : Behaviour => new(static () => Enable<T>(isOn: true), static () => Enable<T>(isOn: false));

    private static void Enable<T>(bool isOn)
        where T : Behaviour
    {
        if (Camera.Main?.Get<T>() is { } effect)
            effect.Enabled = isOn;
        else if (isOn)
            Events.UITips.ShowTextTipsinCenter.SafeInvoke("This effect needs a level.");
    }

    private static void Dive()
    {
        Enable<WaterTransitionEffect>(isOn: true);
        Camera.Main?.Get<WaterTransitionEffect>()?.FadeNow = true;
    }

    /// <summary>No scenario stands behind the camera, where a cut looks at first: its view is turned to what the camera sees.</summary>
    private static void CutToCloseUp()
    {
        Shaders.StartScenarioCutShader();
        if (Shaders.ScenarioCamera is not { } view || Camera.Main is not { } main)
            return;

        view.Transform.SetParent(main.Transform);
        (view.Transform.LocalPosition, view.Transform.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        (view.OrthographicSize, view.FieldOfView) = (main.OrthographicSize * CloseUp, main.FieldOfView * CloseUp);
    }

    private void Switch(string name)
    {
        if (!effects.TryGetValue(name, out var next))
        {
            Events.UITips.ShowTextTipsinCenter.SafeInvoke($"There is no effect \"{name}\".");
            return;
        }

        shown?.Stop?.Invoke();
        shown = next;
        // What has just been stopped is gone only at the end of the frame.
        Events.Common.NextFrameExecute += Start;
    }

    private void Start() => shown?.Start?.Invoke();

    /// <summary>What the window shows now burns away.</summary>
    private void BurnPicture()
    {
        if (Rendering.Screen is not { } screen || dissolve is { Enable: true })
            return;

        if (dissolve is null)
        {
            dissolve = new DissolveMod();
            ModuleMgr.Inst.AddModule(dissolve);
        }

        StageObject.Destroy(burning);
        burning = new RenderTexture(screen.Width, screen.Height, name: "burning picture");
        Rendering.Copy(screen, burning);
        dissolve.StartDissolve(burning);
    }

    /// <param name="Stop">None for one that ends by itself.</param>
    private sealed record Effect(Action? Start, Action? Stop);
}
