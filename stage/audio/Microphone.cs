using SDL;
using static SDL.SDL3;

namespace Stage;

/// <summary>The machine's microphone. It gives one channel at <see cref="Rate"/>.</summary>
public sealed unsafe class Microphone : IMicrophone
{
    /// <summary>Samples a second: enough for speech.</summary>
    public const int Rate = 16_000;

    private readonly SDL_AudioStream* stream;

    private Microphone(SDL_AudioStream* stream) => this.stream = stream;

    /// <summary>Switches a microphone on; none when there is none. Tests put a sound of their own here.</summary>
    public static Func<IMicrophone?> Open { get; set; } = OpenDevice;

    public int Read(Span<short> samples)
    {
        fixed (short* first = samples)
            return Math.Max(0, SDL_GetAudioStreamData(stream, (nint)first, samples.Length * sizeof(short))) / sizeof(short);
    }

    public void Dispose()
    {
        SDL_DestroyAudioStream(stream);
        AudioDevice.Quit();
    }

    internal static Microphone? OpenDevice()
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            return null;

        var spec = new SDL_AudioSpec { format = SDL_AUDIO_S16, channels = 1, freq = Rate };
        // The driver for machines without sound pretends to have a microphone, which hears nothing.
        var stream = SDL_GetCurrentAudioDriver() == "dummy" ? null : SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_RECORDING, &spec, null, 0);
        if (stream is null)
        {
            AudioDevice.Quit();
            return null;
        }

        SDL_ResumeAudioStreamDevice(stream);
        return new Microphone(stream);
    }
}
