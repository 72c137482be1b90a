using System.Runtime.InteropServices;
using Stage;
using static BrixGame.HostAnswers;

namespace BrixGame;

/// <summary>Records the player's voice and hands it to the publisher, as plain samples of the microphone. The music rests meanwhile.</summary>
internal sealed class VoiceRecorder(PublisherLine publisher)
{
    private const float ListenSeconds = 0.1f;

    /// <summary>The recording for which the button is held, and the last that was long enough, until its result is told.</summary>
    private VoiceRecording? spoken, kept;

    /// <summary>Tells what has become of the kept recording; none until that is known.</summary>
    private Action? result;

    /// <param name="user">The game puts it behind the key that it is told.</param>
    public void Start(string user)
    {
        End(cancel: true);
        if (kept?.Speaker != user)
            Keep(null);
        spoken = new VoiceRecording(user);
        AnswerOfVoice("chat_stop_voice");
        TimerMod.SetTimeInterval(Listen, ListenSeconds, canPause: false);
        Listen();
    }

    public void End(bool cancel)
    {
        if (spoken is not { } recording)
            return;

        spoken = null;
        recording.Release();
        if (!cancel && !recording.IsTooShort)
            Keep(recording);
        else
            recording.Dispose();
        // A touch leaves the recording before it as it is: the result of that one is the answer.
        if (!cancel && kept is null)
            AnswerTooShort();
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

    private static void AnswerTooShort() => AnswerOfVoice("chat_text", ("text", "[0|]"));

    private static void Fail(string why)
    {
        Tip(why);
        AnswerOfVoice("chat_fail");
    }

    /// <summary>Goes on as long as a microphone is open.</summary>
    private void Listen()
    {
        if (spoken?.HasMicrophone == false)
        {
            spoken.Dispose();
            spoken = null;
            Fail("HostNoMicrophone");
        }
        if (spoken is not null && spoken.Listen() is { Length: > 0 } heard)
            AnswerOfVoice("chat_level", ("value", LevelOf(heard).Written()));
        if (kept is { IsOpen: true })
            Finish(kept);
        if (spoken is null && kept is not { IsOpen: true })
        {
            TimerMod.RemoveTimeaction(Listen);
            AnswerOfVoice("chat_start_voice");
        }
        TellResult();
    }

    private void Keep(VoiceRecording? recording)
    {
        kept?.Dispose();
        (kept, result) = (recording, null);
    }

    private void Finish(VoiceRecording recording)
    {
        recording.Listen();
        if (!recording.IsComplete)
            return;

        recording.Dispose();
        if (recording.Samples.Length < Microphone.Rate)
            result = AnswerTooShort;
        else
            Upload(recording);
    }

    private void Upload(VoiceRecording recording)
    {
        var seconds = (int)MathF.Round((float)recording.Samples.Length / Microphone.Rate);
        publisher.Post("voices?speaker=" + Uri.EscapeDataString(recording.Speaker), MemoryMarshal.AsBytes(recording.Samples).ToArray(), key =>
        {
            if (kept != recording)
                return;

            result = key is null
                ? static () => Fail("HostAway")
                : () => AnswerOfVoice("chat_text", ("text", $"[{seconds.Written()}|{PublisherLine.TextOf(key)}]"));
            TellResult();
        });
    }

    /// <summary>Nothing is told while the player speaks: what he says may replace it.</summary>
    private void TellResult()
    {
        if (spoken is not null || result is not { } tell)
            return;

        Keep(null);
        tell();
    }
}
