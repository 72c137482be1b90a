using System.Diagnostics;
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
        Audio.Open();
        Await(static () => Audio.HasDevice);

        Blow(loop: false);

        Assert.True(SpinWait.SpinUntil(() => Played().SkipWhile(IsSilent).Any(IsSilent), TimeSpan.FromSeconds(60)));
        Assert.Equal(Enumerable.Repeat(0.25f, 2 * 5000), Played().Where(sample => !IsSilent(sample)).Select(static sample => MathF.Round(sample, 2)));

        static bool IsSilent(float sample) => sample == 0;
    }

    [Fact]
    public void A_sound_goes_on_when_a_lost_card_is_back()
    {
        UseCard("/dev/full");
        Blow(loop: true);
        Audio.Open();
        Await(static () => Audio.HasDevice);

        UseCard("/nowhere/at/all");
        Await(static () => !Audio.HasDevice);
        UseCard(file);
        Await(static () => Audio.HasDevice);

        Assert.True(SpinWait.SpinUntil(() => Played().Any(static sample => sample != 0), TimeSpan.FromSeconds(60)));
    }

    [Fact]
    public async Task The_game_goes_on_while_a_card_keeps_it_waiting()
    {
        var cancelled = TestContext.Current.CancellationToken;
        File.Delete(file);
        await Process.Start("mkfifo", file).WaitForExitAsync(cancelled);
        UseCard(file);

        // A pipe opens once somebody listens at its other end.
        await Task.Run(() =>
        {
            Audio.Open();
            Frames(500);
        }, cancelled).WaitAsync(TimeSpan.FromSeconds(60), cancelled);
        Assert.False(Audio.HasDevice);
        using var listener = File.OpenRead(file);
        Await(static () => Audio.HasDevice);

        // Soon it is full: the card neither asks for more nor lets itself be closed until somebody reads on.
        Await(static () => !Audio.HasDevice);
        _ = listener.CopyToAsync(Stream.Null, cancelled);
        Await(static () => Audio.HasDevice);
    }

    /// <summary>Runs frames that leave the drivers, which know no other time than the real one, a moment to begin and to end.</summary>
    private void Await(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(() =>
    {
        Frames();
        Thread.Sleep(1);
        return condition();
    }, TimeSpan.FromSeconds(60)));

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
