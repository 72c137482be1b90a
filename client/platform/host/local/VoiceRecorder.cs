using System.Runtime.InteropServices;
using Stage;
using static BrixGame.HostAnswers;

namespace BrixGame;

/// <summary>Records the player's voice and hands it to the publisher, as plain samples of the microphone. The music rests meanwhile.</summary>
internal sealed class VoiceRecorder(PublisherLine publisher)
{
    private const float ListenSeconds = 0.1f;

    /// <summary>Some microphones hand over what they hear in bursts: the last words come up to so many seconds after the release.</summary>
    private const float LongestBurst = 3;

    private readonly short[] samples = new short[VoiceMessage.LongestSeconds * Microphone.Rate];
    private IMicrophone? microphone;
    private string speaker = "";
    private double pressed;
    private double? released;

    /// <summary>Samples that there are, and samples that there can be until the button is, or was, released.</summary>
    private int count, most;

    /// <summary>Counts the recordings: the result of one that was followed by another is not wanted any more.</summary>
    private int take;

    /// <param name="user">The game puts it behind the key that it is told.</param>
    public void Start(string user)
    {
        End(cancel: true);
        (speaker, count, most, released) = (user, 0, samples.Length, null);
        take++;
        microphone = Microphone.Open();
        if (microphone is null)
        {
            Fail("HostNoMicrophone");
            return;
        }

        pressed = Time.RealNow;
        AnswerOfVoice("chat_stop_voice");
        TimerMod.SetTimeInterval(Listen, ListenSeconds, canPause: false);
    }

    public void End(bool cancel)
    {
        if (microphone is null)
            return;

        if (cancel)
        {
            Close();
            return;
        }

        released = Time.RealNow;
        most = Math.Clamp((int)((Time.RealNow - pressed) * Microphone.Rate), count, samples.Length);
        Listen();
    }

    /// <summary>In decibels above the smallest step of a sample: 50 is a whisper, 90 the loudest that can be.</summary>
    private static float LevelOf(ReadOnlySpan<short> heard)
    {
        var power = 0.0;
        foreach (var sample in heard)
            power += sample * sample;
        return (float)(10 * Math.Log10(Math.Max(1, power / heard.Length)));
    }

    private static void Fail(string why)
    {
        Tip(why);
        AnswerOfVoice("chat_fail");
    }

    private void Listen()
    {
        if (microphone is null)
            return;

        var heard = microphone.Read(samples.AsSpan(count..most));
        if (heard > 0)
            AnswerOfVoice("chat_level", ("value", LevelOf(samples.AsSpan(count, heard)).Written()));
        count += heard;
        if (released is { } end && (count == most || Time.RealNow > end + LongestBurst))
            Finish();
    }

    private void Finish()
    {
        Close();
        if (count < Microphone.Rate)
            AnswerOfVoice("chat_text", ("text", "[0|]"));
        else
            Upload(take, (int)MathF.Round((float)count / Microphone.Rate));
    }

    private void Close()
    {
        microphone?.Dispose();
        microphone = null;
        TimerMod.RemoveTimeaction(Listen);
        AnswerOfVoice("chat_start_voice");
    }

    private void Upload(int uploaded, int seconds) =>
        publisher.Post("voices?speaker=" + Uri.EscapeDataString(speaker), MemoryMarshal.AsBytes(samples.AsSpan(0, count)).ToArray(), key =>
        {
            if (uploaded != take)
                return;

            if (key is null)
                Fail("HostAway");
            else
                AnswerOfVoice("chat_text", ("text", $"[{seconds.Written()}|{PublisherLine.TextOf(key)}]"));
        });
}
