/*
 * Records through SDL from a file in place of a microphone and checks pitch and loudness of what
 * arrives. Use has to choose the driver before Open starts the recording, and Open then polls
 * until the device has answered. Dispose goes the other way: it closes the audio, resets the hints
 * and deletes the file last, as the driver reads from it.
 */
using System.Runtime.InteropServices;
using SDL;
using Stage;
using static SDL.SDL3;

namespace Tests.Stage;

/// <summary>The system's own way to record, with a driver that reads a file where a microphone would be.</summary>
[Collection("stage")]
public sealed class MicrophoneTests : IDisposable
{
    private const string Driver = "SDL_AUDIO_DRIVER", Input = "SDL_AUDIO_DISK_INPUT_FILE";

    /// <summary>Samples a second at which the driver reads.</summary>
    private const int DeviceRate = 44_100;

    private readonly string file = Path.GetTempFileName();

    public void Dispose()
    {
        Audio.Close();
        SDL_ResetHint(Driver);
        SDL_ResetHint(Input);
        File.Delete(file);
    }

    [Fact]
    public void A_tone_is_recorded_at_its_pitch_and_loudness_each_time()
    {
        const int Pitch = 440, Loudness = 8000, Parts = 4;
        short[] tone = [.. Enumerable.Range(0, DeviceRate).Select(static i => (short)(Loudness * Math.Sin(Math.Tau * Pitch * i / DeviceRate)))];
        File.WriteAllBytes(file, MemoryMarshal.AsBytes(tone.AsSpan()));
        Use(Driver, "disk");
        Use(Input, file);

        for (var take = 0; take < 2; take++)
        {
            using var microphone = Open();
            var (heard, count) = (new short[Microphone.Rate / Parts], 0);
            // Read hands over what has arrived so far, so the buffer fills piece by piece behind
            // count.
            Assert.True(SpinWait.SpinUntil(() => (count += microphone.Read(heard.AsSpan(count))) == heard.Length, TimeSpan.FromMinutes(1)));

            // Each wave falls through zero once, so a quarter of a second at 440 Hz holds 110 such
            // pairs. A wrong change from the device's rate to Microphone.Rate would alter that
            // number.
            Assert.Equal(Pitch / Parts, heard.Zip(heard.Skip(1)).Count(static pair => pair is ( > 0, <= 0)), tolerance: 1.5);
            Assert.InRange(heard.Max(), Loudness * 0.95, Loudness * 1.05);
            Assert.Equal(0, microphone.Read([]));
        }
    }

    [Fact]
    public void A_machine_without_sound_has_no_microphone()
    {
        Use(Driver, "dummy");

        using var microphone = Open();

        Assert.False(microphone.IsOpen);
    }

    private static Microphone Open()
    {
        var microphone = new Microphone();
        Assert.True(SpinWait.SpinUntil(() =>
        {
            AudioDevice.Update();
            // IsOpen has three states: null while the answer is open, then true or false. Update
            // has to be called in between to move the opening on.
            return microphone.IsOpen is not null;
        }, TimeSpan.FromMinutes(1)));
        return microphone;
    }

    /// <summary>
    /// The override priority also beats a driver that is set in the environment.
    /// </summary>
    private static void Use(string hint, string value) => SDL_SetHintWithPriority(hint, value, SDL_HintPriority.SDL_HINT_OVERRIDE);
}
