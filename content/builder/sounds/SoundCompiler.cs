namespace Builder.Sounds;

/// <summary>Makes sound files out of a source that says which instruments play what.</summary>
public static class SoundCompiler
{
    /// <summary>The names of the sounds in a source.</summary>
    /// <exception cref="ContentException">Something is wrong in it.</exception>
    public static List<string> Names(string text, string file) => SoundReader.Read(text, file).ConvertAll(s => s.Name);

    /// <summary>Makes one of the sounds, as a WAV file.</summary>
    public static byte[] Compile(string text, string file, string name)
    {
        var sound = SoundReader.Read(text, file).Find(s => s.Name == name) ?? throw new ContentException(file, 1, $"there is no sound \"{name}\"");
        if (sound.Notes.Count == 0)
            throw sound.Line.Problem($"\"{name}\" has no notes");
        return Write(Synthesizer.Play(sound), sound.IsWide ? 2 : 1, sound.Rate);
    }

    private static byte[] Write(float[] samples, int channels, int rate)
    {
        var file = new MemoryStream();
        var to = new BinaryWriter(file);
        to.Write("RIFF"u8);
        to.Write(36 + samples.Length * 2);
        to.Write("WAVEfmt "u8);
        to.Write(16);
        to.Write((short)1);
        to.Write((short)channels);
        to.Write(rate);
        to.Write(rate * channels * 2);
        to.Write((short)(channels * 2));
        to.Write((short)16);
        to.Write("data"u8);
        to.Write(samples.Length * 2);
        foreach (var sample in samples)
            to.Write((short)MathF.Round(Math.Clamp(sample, -1, 1) * short.MaxValue));
        return file.ToArray();
    }
}
