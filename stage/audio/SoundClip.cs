namespace Stage;

/// <summary>A sound in memory, ready to be played.</summary>
/// <param name="samples">One number for each channel in turn.</param>
/// <param name="rate">Samples a second for each channel.</param>
public sealed class SoundClip(string name, short[] samples, int channels, int rate) : StageObject
{
    /// <summary>Makes a clip of numbers from -1 to 1.</summary>
    public SoundClip(string name, ReadOnlySpan<float> samples, int channels = 1, int rate = 44100)
        : this(name, ToShorts(samples), channels, rate) { }

    public override string Name { get; set; } = name;

    public short[] Samples { get; } = samples;

    public int Channels { get; } = channels;

    public int Rate { get; } = rate;

    /// <summary>Samples of one channel.</summary>
    public int Frames => Samples.Length / Channels;

    /// <summary>In seconds.</summary>
    public float Length => Frames / (float)Rate;

    /// <summary>Reads a WAV, OGG or MP3 file, whatever it is called. May run on any thread.</summary>
    /// <exception cref="InvalidDataException">It is none of them, or damaged.</exception>
    public static SoundClip Decode(byte[] file, string name) => SoundFiles.Decode(file, name);

    private static short[] ToShorts(ReadOnlySpan<float> samples)
    {
        var result = new short[samples.Length];
        for (var i = 0; i < result.Length; i++)
            result[i] = (short)MathF.Round(Math.Clamp(samples[i], -1, 1) * short.MaxValue);
        return result;
    }
}
