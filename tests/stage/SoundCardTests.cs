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
        foreach (var (hint, value) in ((string, string)[])[(Driver, "disk"), (Output, file), (Format, "F32"), (Rate, $"{AudioMixer.Rate}")])
            SDL_SetHintWithPriority(hint, value, SDL_HintPriority.SDL_HINT_OVERRIDE);
        var source = new SceneObject("horn").Add<AudioSource>();
        source.Clip = new SoundClip("horn", [.. Enumerable.Repeat(0.25f, 5000)], rate: AudioMixer.Rate);
        source.Play();

        Assert.True(Audio.Open());

        Assert.True(SpinWait.SpinUntil(() => Played().SkipWhile(IsSilent).Any(IsSilent), TimeSpan.FromSeconds(60)));
        Assert.Equal(Enumerable.Repeat(0.25f, 2 * 5000), Played().Where(sample => !IsSilent(sample)).Select(static sample => MathF.Round(sample, 2)));

        static bool IsSilent(float sample) => sample == 0;
    }

    private float[] Played() => MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(file)).ToArray();
}
