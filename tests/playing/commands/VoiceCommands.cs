using Stage;

namespace Tests.Playing;

/// <summary>Puts a sound in the place of the microphone, and listens to what the host plays.</summary>
internal sealed class VoiceCommands(PlaySession session)
{
    [Command(1)]
    public void Microphone(PlayLine line) => global::Stage.Microphone.Open = line.Words[0] switch
    {
        "on" => static () => new Humming(),
        "bursts" => static () => new Humming(burst: 24_000),
        _ => static () => new Humming(isOpen: false),
    };

    /// <summary>Waits until a recording is played. It must be the very samples of the microphone, for so many seconds.</summary>
    [Command(1)]
    public void Parrot(PlayLine line)
    {
        session.WaitFor(line, static () => Playing() is not null, static () => "nothing is played", 3);
        var clip = Playing()!;
        if (Math.Abs(clip.Length - line.Value(0)) > 0.2f)
            throw line.Fault($"it lasts {clip.Length} seconds");
        if (!clip.Samples.SequenceEqual(Enumerable.Range(0, clip.Frames).Select(Humming.SampleAt)))
            throw line.Fault("it is another sound");

        static SoundClip? Playing() => SceneObject.Find("HostVoice")?.Get<AudioSource>() is { IsPlaying: true } source ? source.Clip : null;
    }

    /// <summary>A tone that swells and fades, as fast as the play's clock runs. It is handed over in parts of so many samples.</summary>
    private sealed class Humming(int burst = 1, bool isOpen = true) : IMicrophone
    {
        private readonly double start = Time.RealNow;
        private int given;

        public bool? IsOpen => isOpen;

        public static short SampleAt(int index) => (short)(Math.Sin(index * 0.09) * (5000 + 4000 * Math.Sin(index * 0.0004)));

        public int Read(Span<short> samples)
        {
            var heard = (int)((Time.RealNow - start) * global::Stage.Microphone.Rate);
            var count = Math.Min(samples.Length, heard - heard % burst - given);
            for (var i = 0; i < count; i++)
                samples[i] = SampleAt(given++);
            return count;
        }

        public void Dispose()
        {
        }
    }
}
