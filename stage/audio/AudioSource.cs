using System.Numerics;

namespace Stage;

/// <summary>Plays a sound, either everywhere alike or from its object's place.</summary>
public sealed class AudioSource : Component
{
    private Voice? voice;
    private SoundClip? clip;
    private bool isPaused;

    public SoundClip? Clip
    {
        get => clip;
        set
        {
            if (clip == value)
                return;
            Stop();
            clip = value;
        }
    }

    /// <summary>Whether the sound starts by itself when the object comes alive.</summary>
    public bool PlayOnStart { get; set; } = true;

    public bool Loop { get; set; }

    public float Volume { get; set; } = 1;

    /// <summary>How fast and high the sound is; 1 as it was recorded.</summary>
    public float Pitch { get; set; } = 1;

    public bool IsMuted { get; set; }

    [NoTemplate]
    public MixerGroup? Group { get; set; }

    /// <summary>How much the place counts: 0 not at all, 1 fully.</summary>
    public float SpatialBlend { get; set; }

    /// <summary>How much of the sound goes into the echo of a place; 0 bypasses it. No place has an echo yet.</summary>
    public float ReverbZoneMix { get; set; } = 1;

    /// <summary>Up to here the sound is at full volume.</summary>
    public float MinDistance { get; set; } = 1;

    /// <summary>From here on it cannot be heard; in between it fades evenly.</summary>
    public float MaxDistance { get; set; } = 500;

    public bool IsPlaying => voice is { IsDone: false } && !isPaused;

    /// <summary>The place within the clip in seconds.</summary>
    [NoTemplate]
    public float Time => voice is null ? 0 : (float)(voice.Position / voice.Clip.Rate);

    /// <summary>Plays from the start, or goes on after a pause.</summary>
    public void Play()
    {
        if (!IsActive || !clip)
            return;
        if (isPaused && voice is { IsDone: false })
        {
            SetPaused(false);
            return;
        }
        Stop();
        voice = new Voice(clip!) { Loop = Loop, Pitch = Pitch };
        voice.Start(Hear());
        Audio.Mixer.Add(voice);
    }

    public void Pause() => SetPaused(voice is not null);

    public void Stop()
    {
        if (voice is null)
            return;
        lock (Audio.Mixer.Gate)
            voice.IsStopping = true;
        voice = null;
        isPaused = false;
    }

    internal override void Activated() => Audio.Add(this);

    internal override void Deactivated()
    {
        Stop();
        Audio.Remove(this);
    }

    protected internal override void OnEnable()
    {
        if (PlayOnStart)
            Play();
    }

    /// <summary>Brings the voice up to date with the component and its place.</summary>
    internal void Refresh()
    {
        if (voice is null)
            return;
        if (voice.IsDone)
        {
            voice = null;
            return;
        }
        var volume = Hear();
        lock (Audio.Mixer.Gate)
        {
            (voice.Loop, voice.Pitch, voice.IsPaused) = (Loop, Pitch, isPaused);
            if (!isPaused)
                voice.MoveTo(volume);
        }
    }

    private void SetPaused(bool paused)
    {
        isPaused = paused;
        Refresh();
    }

    /// <summary>The volume that reaches the left and the right ear.</summary>
    private Vector2 Hear()
    {
        var volume = IsMuted ? 0 : MathF.Max(0, Volume) * (Group?.Gain ?? 1) * Audio.Volume;
        if (SpatialBlend <= 0 || AudioListener.Current is not { } ear)
            return new Vector2(volume);
        var way = ear.Transform.ToLocalDirection(Transform.Position - ear.Transform.Position);
        var distance = way.Length();
        var near = distance <= MinDistance ? 1 : distance >= MaxDistance ? 0 : (MaxDistance - distance) / (MaxDistance - MinDistance);
        // Straight ahead both ears hear all; from one side the other ear hears less.
        var side = distance > 1e-4f ? way.X / distance : 0;
        var placed = new Vector2(1 - MathF.Max(0, side) * 0.7f, 1 - MathF.Max(0, -side) * 0.7f) * near;
        return volume * Vector2.Lerp(Vector2.One, placed, MathF.Min(1, SpatialBlend));
    }
}
