using msg;

namespace BrixGame;

/// <summary>A line of a chat, the village's or a private one.</summary>
/// <param name="Time">The server's time in milliseconds.</param>
public sealed record ChatLine(Speaker Speaker, string Text, long Time, LineButton? Button = null)
{
    /// <summary>Tells it from other lines.</summary>
    public string Key => $"{Speaker.Id} {Time} {Text}";

    /// <summary>Whether it is the game's own, which nobody has written.</summary>
    public bool IsNotice => Speaker.Id == 0;

    public static ChatLine Of(DChatInfo line) => new(
        new Speaker(line.HumanId, line.HumanName, line.HumanPhoto, line.FacebookUrl, line.HumanNation, line.Gender), TextOf(line), line.Chattime, LineButton.Of(line));

    private static string TextOf(DChatInfo line) =>
        line.HasStrId && ConfStr.Get(line.StrId) is { } row ? LocaleMod.GetStringFromTable(row.strContent, [.. line.ParamsList ?? []]) : line.Content;
}
