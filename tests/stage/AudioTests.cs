/*
 * Checks what the mixer sends to both ears, how long sounds last and how sound files are decoded.
 * Play applies the settings before it starts a source, so the sound begins with them instead of
 * gliding to them. Listen renders the next samples, which also moves the sounds on; a changed
 * volume or mute goes through Audio.Update first. The mixer is static, so the constructor clears
 * it for each test, and the collection keeps the tests from running side by side.
 */
using System.Numerics;
using System.Text;
using Stage;

namespace Tests.Stage;

[Collection("stage")]
public sealed class AudioTests : StageFixture
{
    private const int Second = AudioMixer.Rate;

    public AudioTests() => Audio.Mixer.Clear();

    [Fact]
    public void A_sound_is_heard_as_it_is_and_then_ends()
    {
        var source = Play([0.5f, -0.25f, 0.125f]);
        var heard = Listen(5);
        Assert.Equal([0.5f, -0.25f, 0.125f, 0, 0], heard.Select(s => MathF.Round(s.X, 3)));
        Assert.Equal(heard.Select(s => s.X), heard.Select(s => s.Y));
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void A_change_of_volume_makes_no_click()
    {
        var source = Play(Constant(Second), s => s.Volume = 0.2f);
        Assert.Equal(0.2f, Listen(100)[^1].X, 3);
        source.Volume = 0.6f;
        Audio.Update();
        var ramp = Listen(2000);
        Assert.Equal(0.6f, ramp[^1].X, 3);
        // No step may exceed 0.002, so the 0.4 between the two volumes has to be spread over at
        // least 200 samples.
        Assert.All(ramp.Zip(ramp.Skip(1)), pair => Assert.InRange(pair.Second.X - pair.First.X, 0, 0.002f));

        source.Stop();
        var end = Listen(2000);
        Assert.Equal(0, end[^1].X);
        Assert.All(end.Zip(end.Skip(1)), pair => Assert.InRange(pair.First.X - pair.Second.X, 0, 0.002f));
        // The sound stays in the mixer for its fade and is removed when it has fallen silent.
        Assert.Equal(0, Audio.Mixer.Count);
    }

    [Fact]
    public void A_loop_goes_over_its_seam_without_a_gap()
    {
        var wave = Enumerable.Range(0, 100).Select(i => MathF.Sin(i * MathF.Tau / 100) * 0.5f).ToArray();
        Play(wave, s => s.Loop = true);
        // These are ten rounds of the wave: heard[100] must be wave[0] again, with no silent or
        // doubled sample between.
        var heard = Listen(1000);
        for (var i = 0; i < heard.Length; i++)
            Assert.Equal(wave[i % 100], heard[i].X, 3);
    }

    [Theory]
    [InlineData(2, 44100, 0.5f)]
    [InlineData(1, 22050, 2)]
    [InlineData(0.5f, 44100, 2)]
    public void Pitch_and_rate_change_how_long_a_sound_lasts(float pitch, int rate, float times)
    {
        Play(Constant(1000), s => s.Pitch = pitch, rate);
        // The samples are all 1, so counting those above 0 measures the length: 1000 samples last
        // 500 at pitch 2, and 2000 at half the mixer's rate.
        Assert.Equal(1000 * times, Listen(3000).Count(s => s.X > 0), 2f);
    }

    [Theory]
    [InlineData(1, 0, 1, 1)]
    [InlineData(0, 11, 0.5f, 0.5f)]
    [InlineData(0, 20, 0, 0)]
    [InlineData(11, 0, 0.15f, 0.5f)]
    [InlineData(-11, 0, 0.5f, 0.15f)]
    public void A_sound_in_space_fades_with_its_distance_and_comes_from_its_side(float x, float z, float left, float right)
    {
        new SceneObject("ear").Add<AudioListener>();
        Play(Constant(Second), s =>
        {
            (s.SpatialBlend, s.MinDistance, s.MaxDistance, s.Volume) = (1, 2, 20, 0.7f);
            s.Transform.Position = new Vector3(x, 0, z);
        });
        var heard = Listen(10)[^1];
        if (x != 1)
            Assert.Equal(0.7f * left, heard.X, 2);
        Assert.Equal(0.7f * right, heard.Y, 2);
    }

    [Fact]
    public void Groups_and_mute_decide_what_is_heard()
    {
        var music = new MixerGroup("music", new MixerGroup("all") { Volume = 0.5f }) { Volume = 0.5f };
        var source = Play(Constant(Second), s => s.Group = music);
        // The volumes of a group and its parent multiply: 0.5 * 0.5 = 0.25.
        Assert.Equal(0.25f, Listen(10)[^1].X, 2);
        source.IsMuted = true;
        Audio.Update();
        Assert.Equal(0, Listen(2000)[^1].X);
        Assert.True(source.IsPlaying);
    }

    [Fact]
    public void A_pause_keeps_the_place()
    {
        var source = Play(Constant(Second));
        Listen(10000);
        source.Pause();
        // These samples give the pause time to fade out. The place is read after them and must not
        // move during the next 5000.
        Listen(5000);
        var at = source.Time;
        Listen(5000);
        Assert.False(source.IsPlaying);
        Assert.Equal(at, source.Time);
        source.Play();
        Assert.True(source.IsPlaying);
        Listen(Second);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void Without_a_sound_card_sounds_end_by_the_clock()
    {
        var source = Play(Constant(Second));
        // Nothing calls Listen here, so the frames alone move the sound on: 25 of them stay short
        // of its one second, and 33 go beyond it.
        Frames(25);
        Assert.True(source.IsPlaying);
        Frames(8);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void Many_loud_sounds_stay_within_bounds()
    {
        for (var i = 0; i < 10; i++)
            Play(Constant(1000));
        // Ten sounds of 1 add up to 10, which must be pressed to at most 1 and still stay loud.
        Assert.InRange(Listen(10)[^1].X, 0.9f, 1);
    }

    [Theory]
    [InlineData(1, 16)]
    [InlineData(2, 16)]
    [InlineData(1, 8)]
    public void Wave_files_are_read_by_their_content(int channels, int bits)
    {
        var file = new MemoryStream();
        var to = new BinaryWriter(file);
        to.Write("RIFF????WAVEfmt "u8);
        to.Write(16);
        to.Write((short)1);
        to.Write((short)channels);
        to.Write(22050);
        // Bytes a second and block size stay 0, so the reader has to get by with channels and
        // bits: 400 bytes of 16-bit stereo are 100 frames.
        to.Write(0);
        to.Write((short)0);
        to.Write((short)bits);
        to.Write("LIST"u8);
        // A chunk of odd length is followed by a filling byte, which the reader must skip to find
        // "data".
        to.Write(3);
        to.Write([1, 2, 3, 0]);
        to.Write("data"u8);
        to.Write(100 * channels * bits / 8);
        to.Write(new byte[100 * channels * bits / 8]);
        // The name says mp3, but the marks in the content have to decide.
        var clip = SoundClip.Decode(file.ToArray(), "theme.mp3");
        Assert.Equal((channels, 22050, 100), (clip.Channels, clip.Rate, clip.Frames));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Samples_packed_to_four_bits_stay_close_to_themselves(int channels)
    {
        // i / channels is the frame and i % channels the channel. The second channel swings twice
        // as fast, so channels that got mixed up would show as a large error.
        var samples = Enumerable.Range(0, 5000 * channels).Select(i => (short)(MathF.Sin(i / channels * 0.05f * (1 + i % channels)) * 12000)).ToArray();
        var packed = Adpcm.Encode(samples, channels);
        var back = Adpcm.Decode(packed, channels, Adpcm.BlockSize(channels), 5000);

        Assert.Equal(samples.Length, back.Length);
        Assert.True(packed.Length < samples.Length * 0.6f);
        // The cast comes before the product, which could overflow an int.
        var error = samples.Zip(back, (a, b) => (double)(a - b) * (a - b)).Average();
        Assert.InRange(Math.Sqrt(error), 0, 200);
    }

    [Theory]
    [InlineData("beep.ogg")]
    [InlineData("beep.mp3")]
    public void Packed_files_sound_like_what_was_packed(string name)
    {
        using var resource = typeof(AudioTests).Assembly.GetManifestResourceStream(name)!;
        var file = new byte[resource.Length];
        resource.ReadExactly(file);

        var clip = SoundClip.Decode(file, name);

        Assert.Equal(1, clip.Channels);
        // Packed formats can add samples at the ends, so the length is only near 0.25 s, and the
        // tone is measured from a third of the way on.
        Assert.Equal(0.25f, clip.Length, 0.07f);
        // A tone of 441 Hz at half the volume crosses the middle 88 times in a tenth of a second.
        var middle = clip.Samples.AsSpan(clip.Frames / 3, clip.Rate / 10);
        var crossings = 0;
        for (var i = 1; i < middle.Length; i++)
            crossings += middle[i] >= 0 != middle[i - 1] >= 0 ? 1 : 0;
        Assert.InRange(crossings, 87, 89);
        Assert.InRange(middle.ToArray().Max(), short.MaxValue * 0.45f, short.MaxValue * 0.55f);
    }

    [Fact]
    public void A_broken_sound_is_refused_by_its_name()
    {
        // The contents fail at different points: no bytes, no known mark, a mark with nothing
        // usable behind it, and "data" without a "fmt " before it. The caller must see the same
        // kind of exception for all of them.
        foreach (var file in (byte[][])[[], [1, 2, 3, 4], Encoding.ASCII.GetBytes("OggS and then nothing"), Encoding.ASCII.GetBytes("ID3 nothing either"), Encoding.ASCII.GetBytes("RIFF????WAVEdata\0\0\0\0")])
            Assert.StartsWith("bell.wav: ", Assert.Throws<InvalidDataException>(() => SoundClip.Decode(file, "bell.wav")).Message);
    }

    private static float[] Constant(int length) => [.. Enumerable.Repeat(1f, length)];

    private static AudioSource Play(float[] samples, Action<AudioSource>? settings = null, int rate = 44100)
    {
        var source = new SceneObject("source").Add<AudioSource>();
        source.Clip = new SoundClip("clip", samples, 1, rate);
        settings?.Invoke(source);
        source.Play();
        return source;
    }

    private static Vector2[] Listen(int count)
    {
        var buffer = new float[count * 2];
        Audio.Mixer.Render(buffer);
        return [.. Enumerable.Range(0, count).Select(i => new Vector2(buffer[i * 2], buffer[i * 2 + 1]))];
    }
}
