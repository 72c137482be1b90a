using Stage;

namespace BrixGame;

/// <summary>What the microphone hears from a press of the button until its release.</summary>
internal sealed class VoiceRecording(string speaker) : IDisposable
{
    /// <summary>A microphone that is not open after so many seconds counts as none.</summary>
    private const float LongestOpening = 2;

    /// <summary>Some microphones hand over what they hear in bursts: the last words come up to so many seconds after the release.</summary>
    private const float LongestBurst = 3;

    private readonly short[] samples = new short[VoiceMessage.LongestSeconds * Microphone.Rate];
    private readonly IMicrophone microphone = Microphone.Open();
    private readonly double pressed = Time.RealNow;
    private double began = Time.RealNow;
    private double? released;

    /// <summary>Samples that there are, and samples that there can be until the button is, or was, released.</summary>
    private int count, most = VoiceMessage.LongestSeconds * Microphone.Rate;

    public string Speaker => speaker;

    /// <summary>Whether the microphone still listens for it.</summary>
    public bool IsOpen { get; private set; } = true;

    public bool HasMicrophone => microphone.IsOpen ?? Time.RealNow < pressed + LongestOpening;

    /// <summary>Whether the button was let go before anything could be said.</summary>
    public bool IsTooShort => most < Microphone.Rate;

    public bool IsComplete => released is { } end && (count == most || Time.RealNow > end + LongestBurst);

    public ReadOnlySpan<short> Samples => samples.AsSpan(0, count);

    /// <summary>Answers what was heard since the last time.</summary>
    public ReadOnlySpan<short> Listen()
    {
        if (microphone.IsOpen is null)
            began = Time.RealNow;
        var heard = microphone.Read(samples.AsSpan(count..most));
        count += heard;
        return samples.AsSpan(count - heard, heard);
    }

    public void Release()
    {
        Listen();
        released = Time.RealNow;
        most = Math.Clamp((int)((Time.RealNow - began) * Microphone.Rate), count, samples.Length);
    }

    public void Dispose()
    {
        IsOpen = false;
        microphone.Dispose();
    }
}
