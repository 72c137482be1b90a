using SDL;
using static SDL.SDL3;

namespace Stage;

/// <summary>A sound card or a microphone: the machine's usual one, from the wish for it until it is disposed.</summary>
/// <remarks>
/// A sound server may keep one waiting: while it starts or stands still, as long as a card is suspended, and now and then for ever.
/// So devices are opened and closed beside the game's thread, one after the other. The game's thread looks in with every frame, and
/// between two such works it alone ends SDL's sound part, whose news every frame reads.
/// </remarks>
internal sealed unsafe class AudioDevice : IDisposable
{
    /// <summary>The driver for machines without sound: it swallows all that is played, and hears nothing.</summary>
    private const string Silence = "dummy";

    private static readonly List<AudioDevice> wanted = [];
    private static readonly Queue<(AudioDevice Device, Action Work)> works = new();
    private static Task? work;

    private readonly SDL_AudioDeviceID kind;
    private readonly SDL_AudioSpec format;
    private readonly delegate* unmanaged[Cdecl]<nint, SDL_AudioStream*, int, int, void> fetch;
    private volatile bool isDisposed;
    private bool usesSystem;

    /// <param name="kind">The usual card or the usual microphone.</param>
    /// <param name="fetch">What a card calls on a thread of its own whenever it runs low.</param>
    public AudioDevice(SDL_AudioDeviceID kind, SDL_AudioSpec format, delegate* unmanaged[Cdecl]<nint, SDL_AudioStream*, int, int, void> fetch = null)
    {
        (this.kind, this.format) = (kind, format);
        this.fetch = fetch;
        wanted.Add(this);
        Do(Open);
    }

    /// <summary>Null until it is known.</summary>
    public bool? IsOpen { get; private set; }

    /// <summary>For whoever knows that it is open.</summary>
    public SDL_AudioStream* Stream { get; private set; }

    /// <summary>Takes note of what has been opened or closed, and goes on with the next.</summary>
    public static void Update()
    {
        while (works.TryPeek(out var next))
        {
            work ??= Task.Factory.StartNew(next.Work, CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);
            if (!work.IsCompleted)
                return;

            work = null;
            works.Dequeue();
            next.Device.TakeNote();
        }
    }

    /// <summary>Closes all at the end of the game. What takes longer than a moment ends with the process.</summary>
    public static void CloseAll()
    {
        while (wanted.Count > 0)
            wanted[^1].Dispose();
        SpinWait.SpinUntil(static () =>
        {
            Update();
            return works.Count == 0;
        }, TimeSpan.FromSeconds(1));
    }

    /// <summary>Whether the driver in use knows any device of this kind.</summary>
    public bool IsThere()
    {
        int count;
        SDL_free(kind == SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK ? SDL_GetAudioPlaybackDevices(&count) : SDL_GetAudioRecordingDevices(&count));
        return count > 0;
    }

    public void Dispose()
    {
        isDisposed = true;
        if (wanted.Remove(this) && IsOpen != false)
            Do(Close);
    }

    private void Do(Action work)
    {
        works.Enqueue((this, work));
        Update();
    }

    private void Open()
    {
        if (isDisposed || !SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            return;

        usesSystem = true;
        // Another device that is still open can keep the driver of lost ones, which would open one of them all the same.
        if (SDL_GetCurrentAudioDriver() is not { } driver || driver == Silence || !IsThere())
            return;

        var wish = format;
        Stream = SDL_OpenAudioDeviceStream(kind, &wish, fetch, 0);
        if (Stream is null)
            return;

        SDL_ResumeAudioStreamDevice(Stream);
        // While a sound server is away, the next best driver would take its card and crackle. The silent one always starts:
        // a start that fails would end SDL's sound part here, under the eyes of the game's thread.
        SDL_SetHintWithPriority(SDL_HINT_AUDIO_DRIVER, $"{driver},{Silence}", SDL_HintPriority.SDL_HINT_OVERRIDE);
    }

    private void Close()
    {
        if (kind == SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK && SDL_GetCurrentAudioDriver() == "pulseaudio")
            WakeDriver();
        SDL_DestroyAudioStream(Stream);
        Stream = null;
    }

    /// <summary>
    /// This driver can miss that its server has ended, and its card would never close. It looks again whenever any device is
    /// closed, even one that could not be opened.
    /// </summary>
    private static void WakeDriver()
    {
        // No server takes so many samples a second, so no microphone is switched on.
        var impossible = new SDL_AudioSpec { format = SDL_AUDIO_S16, channels = 1, freq = int.MaxValue };
        SDL_CloseAudioDevice(SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_RECORDING, &impossible));
    }

    private void TakeNote()
    {
        IsOpen = Stream is not null;
        if (IsOpen == true || !usesSystem)
            return;

        usesSystem = false;
        // News of a lost device may still be on its way, and must not come when the system has ended.
        SDL_PumpEvents();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }
}
