using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Stage;

/// <summary>The sound card. It fetches samples from the mixer whenever it runs low.</summary>
internal sealed unsafe class SoundCard : IDisposable
{
    private static readonly float[] buffer = new float[4096];
    private static AudioMixer? source;
    private static bool wasHeard;
    private readonly AudioDevice device;

    public SoundCard(AudioMixer mixer)
    {
        (source, wasHeard) = (mixer, true);
        device = new AudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = AudioMixer.Rate }, &Fetch);
    }

    /// <summary>Null until it is known.</summary>
    public bool? IsOpen => device.IsOpen;

    /// <summary>Whether nobody has listened since the last call: the sound server has ended, or the only card has gone.</summary>
    /// <remarks>Some drivers then go on swallowing samples without any card, others ask for no more of them.</remarks>
    public bool IsLost() => !Interlocked.Exchange(ref wasHeard, false) || !device.IsThere();

    public void Dispose() => device.Dispose();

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
