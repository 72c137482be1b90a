using Stage;
using Utils;

namespace BrixGame;

/// <summary>Switches effects over the whole picture. They sit on a camera of their own, which runs while at least one is in use.</summary>
/// <remarks>Calls are counted, not effects: whoever adds one closes it as often.</remarks>
public sealed partial class EffectCameraMod : BrixModule
{
    public const string EffectCameraName = "EffectCamera";

    /// <summary>The whole time, and its shares for going to black, staying so and coming back.</summary>
    private static readonly float[] usualStageChange = [2, 0.25f, 0, 0.75f];

    private static EffectCameraMod? instance;

    private readonly Dictionary<EffectType, Behaviour> allBehaviour = [];
    private Camera? m_EffectCamera;
    private SceneObject? m_cacheSceneObj;
    private int m_CameraEffectCount;
    private bool isSupportsImageEffects;
    private readonly EffectUpdateClass updateClass = new();

    public EffectCameraMod() => instance = this;

    [ForScripts]
    public enum EffectType
    {
        EffectType_None,
        EffectType_Blur_Radial_Fast,
        EffectType_HardLight,
        EffectType_Blood,
        EffectType_RGBChange2Black,
        EffectType_RGBChange2White,
        EffectType_MirrirChange,
        EffectType_GrayScale,
        EffectType_EyeVision,
        EffectType_FishEye,
        EffectType_Max,
    }

    private bool CanShow => m_EffectCamera && isSupportsImageEffects;

    [ForScripts]
    public static EffectCameraMod GetInstance()
    {
        if (instance is null)
            ModuleMgr.Inst.AddModule(new EffectCameraMod());
        return instance!;
    }

    /// <summary>Looks for the camera, this once.</summary>
    public override void Start()
    {
        base.Start();
        isSupportsImageEffects = Device.Graphics.HasImageEffects;
        if (isSupportsImageEffects)
        {
            m_cacheSceneObj = SceneObject.Find(EffectCameraName);
            m_EffectCamera = m_cacheSceneObj?.Get<Camera>();
        }

        Switch(false);
    }

    public override void Update()
    {
        if (!updateClass.isEnd)
            updateClass.OnUpdate();
    }

    /// <summary>Only an effect switches the module on.</summary>
    public override void OnStateChange()
    {
    }

    /// <summary>Switches an effect on.</summary>
    /// <param name="value">The blur may get its intensity, but not at its first use; blood needs its hole's size and smoothness; the stage change takes nothing or the four times of <see cref="MirrorStageChange.open"/>.</param>
    [ForScripts]
    public void AddEffect(EffectType effectType, params float[]? value)
    {
        if (!CanShow)
            return;

        value ??= [];
        var wasPresent = allBehaviour.ContainsKey(effectType);
        switch (SwitchOn(effectType))
        {
            case RadialBlurFilter blur when wasPresent && value.Length > 0:
                blur.Intensity = value[0];
                break;
            case BloodVisionFilter blood:
                (blood.HoleSize, blood.HoleSmooth) = (value[0], value[1]);
                break;
            case MirrorStageChange change:
                var times = value.Length == 0 ? usualStageChange : value;
                change.open(times[0], times[1], times[2], times[3]);
                break;
            case EyesVisionFilter eyes:
                eyes.TimeX = EyesVisionFilter.Shut;
                break;
        }

        ActivationOnce();
    }

    [ForScripts]
    public void CloseEffect(EffectType effectType)
    {
        if (!CanShow)
            return;

        allBehaviour.GetValueOrDefault(effectType)?.Enabled = false;
        DisActivationOnce();
    }

    /// <summary>Switches an effect on and moves its strength over so many seconds. It takes the place of the movement before it.</summary>
    public void SetEffectParameter(EffectType effectType, float runTime, float from, float to, bool endCloseEffect)
    {
        if (!m_EffectCamera)
            return;

        if (!updateClass.isEnd && updateClass.EndCloseType != EffectType.EffectType_None)
            GetInstance().CloseEffect(updateClass.EndCloseType);

        var setter = SetterOf(effectType);
        if (setter is null && effectType != EffectType.EffectType_EyeVision)
        {
            ActivationOnce();
            return;
        }

        var isNewlyOn = allBehaviour.GetValueOrDefault(effectType) is not { Enabled: true };
        var effect = SwitchOn(effectType)!;
        if (setter is null)
        {
            ((EyesVisionFilter)effect).TimeX = EyesVisionFilter.Shut;
        }
        else
        {
            updateClass.SetParameter(setter, effect, runTime, from, to);
            if (endCloseEffect)
                updateClass.SetEndCloseType(effectType);
        }

        // Grey alone counts every call, also when it is on already.
        if (isNewlyOn || effectType == EffectType.EffectType_GrayScale)
            ActivationOnce();
    }

    public void ActivationOnce()
    {
        if (m_CameraEffectCount++ == 0)
            Switch(true);
    }

    public void DisActivationOnce()
    {
        if (m_CameraEffectCount > 0 && --m_CameraEffectCount == 0)
            Switch(false);
    }

    /// <summary>What writes the strength of an effect; none for those that have no such thing.</summary>
    private static Action<Behaviour, float>? SetterOf(EffectType type) => type switch
    {
        EffectType.EffectType_Blur_Radial_Fast => static (effect, value) => ((RadialBlurFilter)effect).Intensity = value,
        EffectType.EffectType_HardLight => static (effect, value) => ((HardLightFilter)effect).BlendFX = value,
        EffectType.EffectType_RGBChange2Black => static (effect, value) => ((RGBColorFilter)effect).Value = value,
        EffectType.EffectType_RGBChange2White => static (effect, value) => ((RGBDistortionFilter)effect).value = value,
        EffectType.EffectType_GrayScale => static (effect, value) => ((GrayScaleFilter)effect).Fade = value,
        _ => null,
    };

    private static Behaviour? Make(EffectType type, SceneObject camera) => type switch
    {
        EffectType.EffectType_Blur_Radial_Fast => camera.Add<RadialBlurFilter>(),
        EffectType.EffectType_HardLight => camera.Add<HardLightFilter>(),
        EffectType.EffectType_Blood => camera.Add<BloodVisionFilter>(),
        EffectType.EffectType_RGBChange2Black => camera.Add<RGBColorFilter>(),
        EffectType.EffectType_RGBChange2White => camera.Add<RGBDistortionFilter>(),
        EffectType.EffectType_MirrirChange => camera.Add<MirrorStageChange>(),
        EffectType.EffectType_GrayScale => camera.Add<GrayScaleFilter>(),
        EffectType.EffectType_EyeVision => camera.Add<EyesVisionFilter>(),
        _ => null,
    };

    /// <summary>The type's component, made at its first use; none for a type that has none.</summary>
    private Behaviour? SwitchOn(EffectType type)
    {
        if (allBehaviour.TryGetValue(type, out var effect))
            effect.Enabled = true;
        else if ((effect = Make(type, m_cacheSceneObj!)) is not null)
            allBehaviour[type] = effect;
        return effect;
    }

    private void Switch(bool isOn)
    {
        Enable = isOn;
        if (m_EffectCamera)
            m_EffectCamera!.Enabled = isOn;
    }
}
