/*
 * Compiles short sound sources given as text, decodes the result and measures its samples.
 * Crossings finds a pitch by counting changes of sign, Loudest finds the strength of a stretch of
 * time, and the checks allow some room instead of comparing whole waves. Two further tests cover
 * the pitch of notes and the messages for faulty sources.
 */
using Builder;
using Builder.Sounds;
using Stage;

namespace Tests.Stage;

public sealed class SoundTests
{
    /// <summary>
    /// Notes go in half tones from A4: C5 is three above it, 440 * 2^(3/12) = 523.25. A bare number
    /// is taken as hertz.
    /// </summary>
    [Theory]
    [InlineData("A4", 440)]
    [InlineData("C5", 523.25f)]
    [InlineData("Bb3", 233.08f)]
    [InlineData("F#6", 1479.98f)]
    [InlineData("97.5", 97.5f)]
    public void Notes_have_their_pitch(string note, float hertz) => Assert.Equal(hertz, SoundReader.Pitch(note)!.Value, 0.02f);

    [Fact]
    public void A_source_holds_several_sounds_and_each_becomes_a_file()
    {
        const string source = """
            # Two sounds.
            sound a bell .wav
              volume 0.5
              tone sine 0 0.5 A4
            sound song.mp3
              wide
              tempo 120
              part pluck step 1 pan -1
                C4+E4 - | . (G4)
            """;
        Assert.Equal(["a bell .wav", "song.mp3"], SoundCompiler.Names(source, "s"));

        var bell = SoundClip.Decode(SoundCompiler.Compile(source, "s", "a bell .wav"), "bell");
        Assert.Equal(0.5f, bell.Samples.Max() / (float)short.MaxValue, 0.01f);
        // A sine changes sign twice in each wave: 0.2 seconds at 440 hertz give about 176 changes,
        // and half of that divided by 0.2 is the pitch. One wave missed makes 5 hertz, hence the
        // 6.
        Assert.Equal(440, Crossings(bell, 0.1f, 0.3f) / 2 / 0.2f, 6f);

        var song = SoundClip.Decode(SoundCompiler.Compile(source, "s", "song.mp3"), "song");
        Assert.Equal(2, song.Channels);
        // The samples of the two sides alternate, left first; pan -1 leaves the right side silent.
        Assert.All(song.Samples.Where((_, i) => i % 2 == 1), s => Assert.Equal(0, s));
        // The chord lasts a second, then there is half a second of silence before the last note.
        Assert.True(Loudest(song, 1.6f, 1.8f) > 4 * Loudest(song, 1.35f, 1.49f));
    }

    [Fact]
    public void The_end_of_a_loop_leads_into_its_beginning()
    {
        const string source = """
            sound loop.wav
              loop
              length 1
              room 0.3
              tone bell 0.7 0.3 A4
            """;
        var loop = SoundClip.Decode(SoundCompiler.Compile(source, "s", "loop.wav"), "loop");
        Assert.Equal(1, loop.Length);
        // No tone starts before 0.7, so what sounds here is the bell's echo, carried round from
        // the end.
        Assert.True(Loudest(loop, 0, 0.1f) > 3000);
        var largest = loop.Samples.Zip(loop.Samples.Skip(1)).Max(p => Math.Abs(p.First - p.Second));
        Assert.True(Math.Abs(loop.Samples[0] - loop.Samples[^1]) <= largest);
    }

    [Theory]
    [InlineData(500, 44100)]
    [InlineData(3400, 22050)]
    [InlineData(5200, 44100)]
    public void Low_leaves_no_hiss_above_its_pitch(int pitch, int rate)
    {
        var source = $"sound wind.wav\n  rate {rate}\n  tone noise 0 1 1 low {pitch}";
        var wind = SoundClip.Decode(SoundCompiler.Compile(source, "s", "wind.wav"), "wind");
        // Independent random samples would measure about 11025 hertz at a rate of 44100, far above
        // the 250 to 750 allowed for 500.
        Assert.InRange(Crossings(wind, 0.1f, 0.9f) / 2 / 0.8f, pitch / 2, pitch * 1.5f);
    }

    [Theory]
    [InlineData("tone sine 0 1 A4", "s(1): a sound begins with \"sound\" and its name")]
    [InlineData("sound a\n  tone sine 0 1 H4", "s(2): \"H4\" is neither a note nor a number")]
    [InlineData("sound a\n  part sine\n    A4 B", "s(3): \"B\" is no note")]
    [InlineData("sound a\n  loud 3", "s(2): \"loud\" is no setting")]
    [InlineData("sound a\nsound a", "s(2): there is a sound \"a\" already")]
    [InlineData("sound a", "s(1): \"a\" has no notes")]
    public void A_mistake_is_named_with_file_and_line(string source, string problem) =>
        Assert.Equal(problem, Assert.Throws<ContentException>(() => SoundCompiler.Compile(source, "s", "a")).Message);

    /// <summary>
    /// Needs a clip with one channel, as it does not multiply by Channels. Zero counts as positive,
    /// so a wave that lands on it is counted once.
    /// </summary>
    private static int Crossings(SoundClip clip, float from, float to)
    {
        var part = clip.Samples.AsSpan((int)(from * clip.Rate)..(int)(to * clip.Rate));
        var count = 0;
        for (var i = 1; i < part.Length; i++)
            count += part[i] >= 0 != part[i - 1] >= 0 ? 1 : 0;
        return count;
    }

    private static int Loudest(SoundClip clip, float from, float to)
    {
        var loudest = 0;
        // Rounds to whole frames before multiplying by Channels, so that the part begins with the
        // left side. The cast keeps Math.Abs from throwing at -32768, which has no positive short.
        foreach (var sample in clip.Samples.AsSpan(((int)(from * clip.Rate) * clip.Channels)..((int)(to * clip.Rate) * clip.Channels)))
            loudest = Math.Max(loudest, Math.Abs((int)sample));
        return loudest;
    }
}
