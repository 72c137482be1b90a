/*
 * Draws one line of a chat as the player's own, somebody else's or a notice, with just one of the
 * three visible. The list hands over an index, the row passes it to its Owner, and the
 * Conversation finds the line and calls Show. Rows are reused, so Show sets each visibility both
 * ways.
 */
using System.Globalization;

namespace BrixGame;

/// <summary>A row of a chat. It shows whichever line the list gives it, as the player's own or as somebody else's.</summary>
public sealed class ChatRow : ReuseScrollObject
{
    private ChatSide? own, other;
    private GameButton? action;
    private GameLabel? notice, time;
    private ChatLine? line;

    public Conversation? Owner { get; set; }

    public override void OnShow(object? param)
    {
        if (param is int index)
            OnRefresh(index);
    }

    /// <summary>
    /// Without an Owner the row keeps what it showed before.
    /// </summary>
    public override void OnRefresh(int index) => Owner?.Fill(this, index);

    /// <param name="translation">It is safe in a rich text, as the line itself is not.</param>
    public void Show(ChatLine shown, string? translation, bool tellsTime)
    {
        line = shown;
        var isOwn = shown.Speaker.Id == PlayerInfo.Instance.HumanId;
        own?.Visible = isOwn;
        other?.Visible = !isOwn && !shown.IsNotice;
        notice?.Visible = shown.IsNotice;
        if (shown.IsNotice)
            notice?.Text = shown.Text;
        else if (isOwn)
            own?.Show(shown.Speaker, shown.Text);
        else
            other?.Show(shown.Speaker, translation ?? AdvancedText.Escape(shown.Text));

        action?.Visible = shown.Button is not null;
        action?.Text = shown.Button?.Caption;
        time?.Visible = tellsTime;
        time?.Text = DateTimeOffset.FromUnixTimeMilliseconds(shown.Time).ToLocalTime().ToString("MM-dd  HH:mm", CultureInfo.InvariantCulture);
        // Comes after the texts and visibilities are set, so that the new content counts. A
        // component that the row lacks is skipped.
        GetComponent<ChatAutoResize>()?.Refresh();
        GetComponent<LeagueChatAutoResize>()?.Refresh();
    }

    protected override void OnInit()
    {
        base.OnInit();
        own = Make<ChatSide>("Own");
        other = Make<ChatSide>("Other");
        notice = Make<GameLabel>("Notice");
        time = Make<GameLabel>("Time");
        action = Make<GameButton>("Other:Action");
        // The handlers are bound once and read the line at the click, so they act on the line the
        // row shows now.
        action?.AddClickCallBack(_ => line?.Button?.Press());
        Make<GameButton>("Other:Portrait")?.AddClickCallBack(_ => line?.Speaker.LookAt());
        Make<GameButton>("Other:Translate")?.AddClickCallBack(_ => Owner?.Translate(line!));
    }
}
