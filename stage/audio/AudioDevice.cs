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
    private readonly SDL_AudioStream* stream;

    private AudioDevice(SDL_AudioStream* stream) => this.stream = stream;

    /// <summary>Null when the machine has no sound.</summary>
    public static AudioDevice? Open(AudioMixer mixer)
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            return null;
        source = mixer;
        var spec = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = AudioMixer.Rate };
        var stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &spec, &Fetch, 0);
        if (stream is null)
        {
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            return null;
        }
        SDL_ResumeAudioStreamDevice(stream);
        return new AudioDevice(stream);
    }

    public void Dispose()
    {
        SDL_DestroyAudioStream(stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fetch(nint user, SDL_AudioStream* stream, int bytes, int total)
    {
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
