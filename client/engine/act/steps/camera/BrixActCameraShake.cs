using static BrixEngine.Implement.BrixCameraShake;

namespace BrixEngine.Implement;

/// <summary>Shakes the camera.</summary>
[ActTypeName(ActType.CameraShake), DisplayName("Shake the camera")]
public sealed class BrixActCameraShake : BrixActComponent
{
    /// <summary>A stiffer spring flies apart at the rate at which it is stepped.</summary>
    private const float Stiffest = 14_000;

    private BrixCameraShake? shakeComp;

    /// <summary>Of no effect; files may name it.</summary>
    public bool RealTime { get; set; } = true;

    /// <summary>Whether it shakes only when the hero acts.</summary>
    public bool SelfActive { get; set; }

    public float Force { get; set; } = 1024;

    public float Spring { get; set; } = 256;

    public float Attenuation { get; set; } = 8;

    /// <summary>In seconds.</summary>
    public float LifeTime { get; set; } = 1;

    /// <summary>The exact name of a <see cref="CameraShakeType"/>; anything else is up and down.</summary>
    [JsonField(JsonFieldTypes.QuakeType)]
    public string? StrShakeType { get; set; }

    public override ActType ActType => ActType.CameraShake;

    private CameraShakeType mShakeType => Array.Find(Enum.GetValues<CameraShakeType>(), type => type.ToString() == StrShakeType);

    public override string? FindFault() => FindSpringFault(Spring, Attenuation, Stiffest);

    public override void Pause() => shakeComp?.Enable = false;

    public override void Restart() => shakeComp?.Enable = !shakeComp.LifeOver;

    protected override void OnTrigger()
    {
        Enable = false;
        if (!SelfActive || IsHero)
            shakeComp = Begin(Force, Spring, Attenuation, LifeTime, mShakeType);
    }

    protected override void OnEnd()
    {
        shakeComp?.OnDestroy();
        shakeComp = null;
    }
}
