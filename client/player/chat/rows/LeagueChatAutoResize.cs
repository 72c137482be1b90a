using Stage;

namespace BrixGame;

/// <summary>Makes a row of a chat of many as high as what it shows.</summary>
public sealed class LeagueChatAutoResize : Behaviour
{
    public NoticeMsg NoticeMsg = new();
    public Donation Donation = new();
    public SelfChat SelfChat = new();
    public LeagueOtherChat LeagueOtherChat = new();
    public TimeObj TimeObj = new();

    private LayoutElement? element;

    [ForScripts]
    public void Refresh()
    {
        var shown = Array.Find<ChatObj>([NoticeMsg, Donation, SelfChat, LeagueOtherChat], static part => part.IsVisible);
        element ??= SceneObject.Get<LayoutElement>()!;
        element.PreferredHeight = shown is null ? 0 : TimeObj.Follow(shown);
    }

    protected override void OnStart() => Refresh();
}
