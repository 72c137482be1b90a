using System.Runtime.InteropServices;
using Stage;
using static BrixGame.HostAnswers;

namespace BrixGame;

/// <summary>Records the player's voice and hands it to the publisher, as plain samples of the microphone. The music rests meanwhile.</summary>
internal sealed class VoiceRecorder(PublisherLine publisher)
{
    private const float ListenSeconds = 0.1f;

    private readonly short[] samples = new short[VoiceMessage.LongestSeconds * Microphone.Rate];
    private IMicrophone? microphone;
    private string speaker = "";
    private int count;

    /// <summary>Counts the recordings: the result of one that was followed by another is not wanted any more.</summary>
    private int take;

    /// <param name="user">The game puts it behind the key that it is told.</param>
    public void Start(string user)
    {
        End(cancel: true);
        (speaker, count) = (user, 0);
        take++;
        microphone = Microphone.Open();
        if (microphone is null)
        {
            Fail("HostNoMicrophone");
            return;
        }

        AnswerOfVoice("chat_stop_voice");
        TimerMod.SetTimeInterval(Listen, ListenSeconds, canPause: false);
    }

    public void End(bool cancel)
    {
        if (microphone is null)
            return;

        count += microphone.Read(samples.AsSpan(count));
        microphone.Dispose();
        microphone = null;
        TimerMod.RemoveTimeaction(Listen);
        AnswerOfVoice("chat_start_voice");
        if (cancel)
            return;

        if (count < Microphone.Rate)
            AnswerOfVoice("chat_text", ("text", "[0|]"));
        else
            Upload(take, (int)MathF.Round((float)count / Microphone.Rate));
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
        if (microphone?.Read(samples.AsSpan(count)) is not (> 0 and var heard))
            return;

        AnswerOfVoice("chat_level", ("value", LevelOf(samples.AsSpan(count, heard)).Written()));
        count += heard;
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
