using SDL;
using static SDL.SDL3;

namespace Stage;

/// <summary>The machine's microphone. It gives one channel at <see cref="Rate"/>.</summary>
public sealed unsafe class Microphone : IMicrophone
{
    /// <summary>Samples a second: enough for speech.</summary>
    public const int Rate = 16_000;

    private readonly AudioDevice device = new(SDL_AUDIO_DEVICE_DEFAULT_RECORDING, new SDL_AudioSpec { format = SDL_AUDIO_S16, channels = 1, freq = Rate });

    /// <summary>Switches a microphone on. Tests put a sound of their own here.</summary>
    public static Func<IMicrophone> Open { get; set; } = static () => new Microphone();

    public bool? IsOpen => device.IsOpen;

    public int Read(Span<short> samples)
    {
        if (IsOpen != true)
            return 0;

        fixed (short* first = samples)
            return Math.Max(0, SDL_GetAudioStreamData(device.Stream, (nint)first, samples.Length * sizeof(short))) / sizeof(short);
    }

    public void Dispose() => device.Dispose();
}
