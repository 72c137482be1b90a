namespace Stage;

/// <summary>All that is heard: the sources in the scenes, mixed and sent to the sound card.</summary>
/// <remarks>Without a sound card everything plays on by the clock, unheard.</remarks>
public static class Audio
{
    /// <summary>So often the sound card is looked after: sound servers end and start again, headphones are pulled out and plugged in.</summary>
    private const double SecondsBetweenLooks = 2;

    private static readonly List<AudioSource> sources = [];
    private static readonly float[] unheard = new float[4096];
    private static SoundCard? card;
    private static bool hasSound;
    private static double unheardTime, nextLook = double.PositiveInfinity;

    /// <summary>The volume of everything.</summary>
    public static float Volume { get; set; } = 1;

    /// <summary>Whether a sound card plays the sounds.</summary>
    public static bool HasDevice => card?.IsOpen == true;

    internal static AudioMixer Mixer { get; } = new();

    /// <summary>Starts the sound card, if there is one, while the game goes on. One that is lost later is started again as soon as it is back.</summary>
    public static void Open()
    {
        card ??= new SoundCard(Mixer);
        nextLook = Time.RealNow + SecondsBetweenLooks;
    }

    /// <summary>Ends all sound with the game, the microphone's too.</summary>
    public static void Close()
    {
        AudioDevice.CloseAll();
        (card, hasSound, nextLook) = (null, false, double.PositiveInfinity);
    }

    internal static void Add(AudioSource source) => sources.Add(source);

    internal static void Remove(AudioSource source) => sources.Remove(source);

    internal static void Update()
    {
        for (var i = 0; i < sources.Count; i++)
            sources[i].Refresh();
        AudioDevice.Update();
        if (Time.RealNow >= nextLook)
            LookAfterCard();
        if (!HasDevice)
            PlayUnheard();
    }

    private static void LookAfterCard()
    {
        nextLook = Time.RealNow + SecondsBetweenLooks;
        if (card!.IsOpen is not { } isOpen || isOpen && !card.IsLost())
            return;

        hasSound |= isOpen;
        if (hasSound)
        {
            card.Dispose();
            card = new SoundCard(Mixer);
        }
        else
        {
            // Where there was no sound to begin with, nobody waits for it: some drivers complain at every try.
            nextLook = double.PositiveInfinity;
        }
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
