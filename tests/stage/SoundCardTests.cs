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
        Frames(3 * Time.TargetFrameRate);
        Assert.False(Audio.HasDevice);
        UseCard(file);
        Frames(2 * Time.TargetFrameRate);

        Assert.True(SpinWait.SpinUntil(() => Played().Any(static sample => sample != 0), TimeSpan.FromSeconds(60)));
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
