namespace Stage;

/// <summary>Adds up all sounds that play. The game changes them on its thread, the sound card fetches the sum on another.</summary>
internal sealed class AudioMixer
{
    /// <summary>Samples a second for each of the two channels.</summary>
    public const int Rate = 44100;

    private readonly List<Voice> voices = [];

    /// <summary>Held by whoever touches a voice.</summary>
    public Lock Gate { get; } = new();

    public int Count => voices.Count;

    public void Add(Voice voice)
    {
        lock (Gate)
            voices.Add(voice);
    }

    /// <summary>Fills a buffer with the next samples, left and right in turn.</summary>
    public void Render(Span<float> buffer)
    {
        buffer.Clear();
        lock (Gate)
        {
            for (var i = voices.Count - 1; i >= 0; i--)
            {
                voices[i].AddTo(buffer);
                if (voices[i].IsDone)
                    voices.RemoveAt(i);
            }
        }
        foreach (ref var sample in buffer)
            sample = Soften(sample);
    }

    public void Clear()
    {
        lock (Gate)
            voices.Clear();
    }

    /// <summary>Bends loud peaks back below 1 instead of cutting them off.</summary>
    private static float Soften(float sample)
    {
        const float knee = 0.8f;
        var loud = MathF.Abs(sample);
        return loud <= knee ? sample : MathF.CopySign(1 - (1 - knee) * (1 - knee) / (loud - knee + 1 - knee), sample);
    }
}
