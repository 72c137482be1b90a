using Stage;

namespace BrixEngine.Implement;

/// <summary>Plays one of some sounds on the actor, a little different each time.</summary>
[ActTypeName(ActType.ActorSound), DisplayName("Sound")]
public sealed class BrixActSound : BrixActComponent
{
    private string[] names = [];
    private AudioSource? source;
    private float time;

    /// <summary>One name, or several between commas.</summary>
    public string? SoundName
    {
        get;
        set => (field, names) = (value, string.IsNullOrEmpty(value) ? [] : value.Split(','));
    }

    public float PlayProbability { get; set; } = 1;

    /// <summary>A share of the volume that the player has chosen.</summary>
    public float VolFix { get; set; } = 1;

    /// <summary>Up to this much is added to the volume by chance.</summary>
    public float VolRand { get; set; }

    public float PitchFix { get; set; } = 1;

    public float PitchRand { get; set; }

    public bool SoundLoop { get; set; }

    /// <summary>Counts only while somebody has switched the step on again after its trigger.</summary>
    public float MaxTime { get; set; }

    /// <summary>Whether the end of the step cuts the sound; a loop is always cut.</summary>
    public bool StopOnDestroy { get; set; } = true;

    /// <summary>Below 0 it is that of all effects.</summary>
    public float SpatialBlend { get; set; } = -1;

    /// <summary>A step that ends before this act time lets its sound play out.</summary>
    public float DontDestroyTime { get; set; }

    public override ActType ActType => ActType.ActorSound;

    public override void Start()
    {
        base.Start();
        time = 0;
    }

    public override void Update()
    {
        time += Time.Delta * Time.Scale;
        LifeOver |= MaxTime > 0 && time > MaxTime;
    }

    public override void PreLoad() => PreloadBundles();

    public override void GetResAsset(HashSet<string> assets) => assets.UnionWith(names);

    protected override void OnTrigger()
    {
        (time, Enable) = (0, false);
        if (names.Length == 0)
            LifeOver = true;
        else if (Random.Shared.NextSingle() < PlayProbability)
            Play(names[Random.Shared.Next(names.Length)]);
    }

    protected override void OnEnd()
    {
        if (source && (SoundLoop || (StopOnDestroy && LocalTime >= DontDestroyTime)))
            BrixRootCore.BrixAudioMgr.RemoveSound(source, needFade: true);

        source = null;
    }

    private void Play(string name)
    {
        source = BrixRootCore.BrixAudioMgr.AddSound(new PlayAudioInfo
        {
            Name = name,
            SceneObject = Entity.SceneObject!,
            Type = AudioType.AUDIO_TYPE_EFFECT,
            Loop = SoundLoop,
            NotFade = true,
            RemoveAtEnd = true,
            SpatialBlend = SpatialBlend >= 0 ? SpatialBlend : EngineDelegateCore.DefaultEffectSpatialBlend,
            MixerGroup = EngineDelegateCore.DefaultEffectMixerGroup,
            MinDistance = EngineDelegateCore.Default3DAudioMinDistance,
            MaxDistance = EngineDelegateCore.Default3DAudioMaxDistance,
            ReverbZoneMix = EngineDelegateCore.DefaultReverbZoneMix,
        });
        if (source is null)
        {
            LifeOver = true;
            return;
        }

        source.Volume *= (VolFix + Random.Shared.NextSingle() * VolRand) * EntityAct.AudioVolumeMultiplier;
        source.Pitch = PitchFix + Random.Shared.NextSingle() * PitchRand;
    }
}
