using Stage;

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

    /// <summary>Packs the samples into a quarter of their size; the noise of it stays well below the sound.</summary>
    private static byte[] Write(float[] samples, int channels, int rate)
    {
        var data = Adpcm.Encode(Array.ConvertAll(samples, static s => (short)MathF.Round(Math.Clamp(s, -1, 1) * short.MaxValue)), channels);
        var file = new MemoryStream();
        var to = new BinaryWriter(file);
        to.Write("RIFF"u8);
        to.Write(52 + data.Length);
        to.Write("WAVEfmt "u8);
        to.Write(20);
        to.Write((short)17);
        to.Write((short)channels);
        to.Write(rate);
        to.Write(rate * Adpcm.BlockSize(channels) / Adpcm.BlockFrames);
        to.Write((short)Adpcm.BlockSize(channels));
        to.Write((short)4);
        to.Write((short)2);
        to.Write((short)Adpcm.BlockFrames);
        to.Write("fact"u8);
        to.Write(4);
        to.Write(samples.Length / channels);
        to.Write("data"u8);
        to.Write(data.Length);
        to.Write(data);
        return file.ToArray();
    }
}
