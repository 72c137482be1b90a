using System.Runtime.InteropServices;
using SDL;
using Stage;
using static SDL.SDL3;

namespace Tests.Stage;

/// <summary>The system's own way to play, with a driver that writes a file where a sound card would be.</summary>
[Collection("stage")]
public sealed class SoundCardTests : StageFixture
{
    private const string Driver = "SDL_AUDIO_DRIVER", Output = "SDL_AUDIO_DISK_OUTPUT_FILE", Format = "SDL_AUDIO_FORMAT", Rate = "SDL_AUDIO_FREQUENCY";

    private readonly string file = Path.GetTempFileName();

    public SoundCardTests() => Audio.Mixer.Clear();

    public override void Dispose()
    {
        Audio.Close();
        // A card's last news would come now.
        SDL_PumpEvents();
        foreach (var hint in (string[])[Driver, Output, Format, Rate])
            SDL_ResetHint(hint);
        File.Delete(file);
        base.Dispose();
    }

    [Fact]
    public void Every_sample_of_a_sound_reaches_the_card_on_both_sides()
    {
        UseCard(file);
        Blow(loop: false);

        Assert.True(Audio.Open());

        Assert.True(SpinWait.SpinUntil(() => Played().SkipWhile(IsSilent).Any(IsSilent), TimeSpan.FromSeconds(60)));
        Assert.Equal(Enumerable.Repeat(0.25f, 2 * 5000), Played().Where(sample => !IsSilent(sample)).Select(static sample => MathF.Round(sample, 2)));

        static bool IsSilent(float sample) => sample == 0;
    }

    [Fact]
    public void A_sound_goes_on_when_a_lost_card_is_back()
    {
        UseCard("/dev/full");
        Blow(loop: true);
        Assert.True(Audio.Open());
        Assert.True(SpinWait.SpinUntil(static () => !AudioDevice.HasCards(), TimeSpan.FromSeconds(60)));

        UseCard("/nowhere/at/all");
        Pass(seconds: 3);
        Assert.False(Audio.HasDevice);
        UseCard(file);
        Pass(seconds: 2);

        Assert.True(SpinWait.SpinUntil(() => Played().Any(static sample => sample != 0), TimeSpan.FromSeconds(60)));
    }

    /// <summary>Runs frames that leave the drivers, which know no other time than the real one, a moment to begin and to end.</summary>
    private void Pass(int seconds)
    {
        for (var frame = 0; frame < seconds * Time.TargetFrameRate; frame++)
        {
            Frames();
            Thread.Sleep(1);
        }
    }

    private static void UseCard(string output)
    {
        foreach (var (hint, value) in ((string, string)[])[(Driver, "disk"), (Output, output), (Format, "F32"), (Rate, $"{AudioMixer.Rate}")])
            SDL_SetHintWithPriority(hint, value, SDL_HintPriority.SDL_HINT_OVERRIDE);
    }

    private static void Blow(bool loop)
    {
        var source = new SceneObject("horn").Add<AudioSource>();
        (source.Clip, source.Loop) = (new SoundClip("horn", [.. Enumerable.Repeat(0.25f, 5000)], rate: AudioMixer.Rate), loop);
        source.Play();
    }

    private float[] Played() => MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(file)).ToArray();
}
