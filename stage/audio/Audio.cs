namespace Stage;

/// <summary>All that is heard: the sources in the scenes, mixed and sent to the sound card.</summary>
/// <remarks>Without a sound card everything plays on by the clock, unheard.</remarks>
public static class Audio
{
    private static readonly List<AudioSource> sources = [];
    private static readonly float[] unheard = new float[4096];
    private static AudioDevice? device;
    private static double unheardTime;

    /// <summary>The volume of everything.</summary>
    public static float Volume { get; set; } = 1;

    /// <summary>Whether a sound card plays the sounds.</summary>
    public static bool HasDevice => device is not null;

    internal static AudioMixer Mixer { get; } = new();

    /// <summary>Starts the sound card; false when there is none.</summary>
    public static bool Open()
    {
        device ??= AudioDevice.Open(Mixer);
        return HasDevice;
    }

    public static void Close()
    {
        device?.Dispose();
        device = null;
    }

    internal static void Add(AudioSource source) => sources.Add(source);

    internal static void Remove(AudioSource source) => sources.Remove(source);

    internal static void Update()
    {
        for (var i = 0; i < sources.Count; i++)
            sources[i].Refresh();
        if (device is null)
            PlayUnheard();
    }

    private static void PlayUnheard()
    {
        unheardTime = Mixer.Count > 0 ? unheardTime + Time.UnscaledDelta : 0;
        var left = (int)(unheardTime * AudioMixer.Rate) * 2;
        unheardTime -= left / 2 / (double)AudioMixer.Rate;
        for (; left > 0 && Mixer.Count > 0; left -= unheard.Length)
            Mixer.Render(unheard.AsSpan(0, Math.Min(left, unheard.Length)));
    }
}
