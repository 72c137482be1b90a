using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Stage;

/// <summary>The sound card. It fetches samples from the mixer whenever it runs low.</summary>
internal sealed unsafe class AudioDevice : IDisposable
{
    private static AudioMixer? source;
    private static readonly float[] buffer = new float[4096];
    private static bool wasHeard;
    private readonly SDL_AudioStream* stream;

    private AudioDevice(SDL_AudioStream* stream) => this.stream = stream;

    /// <summary>Null when the machine has no sound.</summary>
    public static AudioDevice? Open(AudioMixer mixer)
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            return null;
        source = mixer;
        var spec = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = AudioMixer.Rate };
        // A microphone that is still open can keep the lost cards' driver, which would open one of them and play nothing.
        var stream = HasCards() ? SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &spec, &Fetch, 0) : null;
        if (stream is null)
        {
            Quit();
            return null;
        }
        // While a sound server is away, the next best driver would take its card and crackle.
        SDL_SetHintWithPriority(SDL_HINT_AUDIO_DRIVER, SDL_GetCurrentAudioDriver(), SDL_HintPriority.SDL_HINT_OVERRIDE);
        SDL_ResumeAudioStreamDevice(stream);
        return new AudioDevice(stream);
    }

    /// <summary>Whether the driver in use knows any card.</summary>
    internal static bool HasCards()
    {
        int count;
        SDL_free(SDL_GetAudioPlaybackDevices(&count));
        return count > 0;
    }

    /// <summary>Whether nobody has listened since the last call: the sound server has ended, or the only card has gone.</summary>
    /// <remarks>Some drivers then go on swallowing samples without any card, others ask for no more of them.</remarks>
    public bool IsLost() => !Interlocked.Exchange(ref wasHeard, false) || !HasCards();

    public void Dispose()
    {
        SDL_DestroyAudioStream(stream);
        Quit();
    }

    /// <summary>Ends what a device has begun. News of a lost card may still be on its way, and must not come after the card has gone.</summary>
    internal static void Quit()
    {
        SDL_PumpEvents();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fetch(nint user, SDL_AudioStream* stream, int bytes, int total)
    {
        Volatile.Write(ref wasHeard, true);
        // A frame of two channels must not be torn apart.
        for (var left = (bytes + 7) / 8 * 2; left > 0; left -= buffer.Length)
        {
            var part = buffer.AsSpan(0, Math.Min(left, buffer.Length));
            source!.Render(part);
            fixed (float* samples = part)
                SDL_PutAudioStreamData(stream, (nint)samples, part.Length * sizeof(float));
        }
    }
}
