using System.Globalization;
using System.Text.RegularExpressions;

namespace BrixGame;

/// <summary>A spoken message: the key by which the publisher keeps it, and its length. It is stored as "key|seconds".</summary>
public sealed partial record VoiceMessage(string Key, int Seconds)
{
    public const int LongestSeconds = 5;

    [GeneratedRegex(@"\A(?<key>[A-Za-z0-9_-]{1,96})\|(?<seconds>[0-9]{1,2})\z")]
    private static partial Regex Stored { get; }

    [GeneratedRegex(@"\A[^|]*\[(?<seconds>[0-9]{1,2})\|(?<key>[A-Za-z0-9_-]{1,80})\][^|]*\z")]
    private static partial Regex Recorded { get; }

    /// <summary>Reads what a voice house keeps; none for anything else. Another player may have written it.</summary>
    public static VoiceMessage? FromHouse(string? text) => From(Stored.Match(text ?? ""));

    /// <summary>Reads what the recorder answers, which has "[seconds|key]" in it; none for anything else, or less than a second.</summary>
    public static VoiceMessage? FromRecorder(string text) => From(Recorded.Match(text));

    public override string ToString() => $"{Key}|{Seconds.Written()}";

    private static VoiceMessage? From(Match match) =>
        match.Success && int.Parse(match.Groups["seconds"].Value, CultureInfo.InvariantCulture) is >= 1 and var seconds
            ? new VoiceMessage(match.Groups["key"].Value, Math.Min(seconds, LongestSeconds))
            : null;
}
