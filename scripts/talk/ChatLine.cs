using msg;

namespace BrixGame;

/// <summary>A line of a chat, the village's or a private one.</summary>
/// <param name="Time">The server's time in milliseconds.</param>
public sealed record ChatLine(Speaker Speaker, string Text, long Time, LineButton? Button = null)
{
    /// <summary>Tells it from other lines.</summary>
    public string Key => $"{Speaker.Id} {Time} {Text}";

    public static ChatLine Of(DChatInfo line) => new(
        new Speaker(line.HumanId, line.HumanName, line.HumanPhoto, line.FacebookUrl, line.HumanNation, line.Gender), line.Content, line.Chattime, LineButton.Of(line));
}
