/*
 * Switches one window between an inbox, a single letter and a conversation; TurnTo leaves one of
 * them visible. OnShow subscribes to the events and picks the first part, and OnHide ends the
 * subscriptions. News of letters or talk runs through Follow, while the callbacks given to the
 * inbox rows lead to ShowChat or ShowLetter.
 */
using msg;

namespace BrixGame;

/// <summary>Private chats and letters. Opened with a player's record, it begins with the chat with him.</summary>
[UILogicHandler(Template)]
public sealed class MailUI : UILogicBase
{
    public const string Template = "UI-Mail";

    private GameLabel? title;
    private GameButton? back;
    private GameUIComponent? inbox, empty;
    private GameUIContainer? rows;
    private LetterPage? page;
    private Conversation? conversation;

    public override void OnInit()
    {
        base.OnInit();
        SetShadeID("Shade");
        SetCloseBtnID("Window:Top:CloseBtn");
        title = Make<GameLabel>("Window:Top:Title");
        back = Make<GameButton>("Window:Back");
        back?.AddClickCallBack(_ => ShowInbox());
        inbox = Make<GameUIComponent>("Window:Inbox");
        empty = Make<GameUIComponent>("Window:Inbox:Empty");
        rows = Make<GameUIContainer>("Window:Inbox:Content");
        page = Make<LetterPage>("Window:Letter");
        conversation = Make<Conversation>("Window:Conversation");
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        Letters.Changed += Follow;
        Talk.Heard += Hear;
        Events.Chat.PrivateChat += Begin;
        Events.Game.VisitNeighborHome += Leave;
        // The record overwrites the name and looks stored in the chat, so the heading that
        // ShowChat takes from it is current. Any other parameter, null included, leads to the
        // inbox.
        if (param is DFriendInfo person)
            ShowChat(PrivateChats.With(new Speaker(person.HumanId, person.HumanName, person.ModSn, person.FacebookUrl, person.NationFlag, person.Gender)));
        else
            ShowInbox();
    }

    public override void OnHide()
    {
        base.OnHide();
        // Must mirror OnShow: a handler left behind would still run for the hidden window, and
        // twice per event after the next opening.
        Letters.Changed -= Follow;
        Talk.Heard -= Hear;
        Events.Chat.PrivateChat -= Begin;
        Events.Game.VisitNeighborHome -= Leave;
    }

    private void Leave(long host, int way) => CloseFrame();

    /// <summary>A page that was opened from here asks for a chat.</summary>
    private void Begin(long partner) => ShowChat(PrivateChats.With(partner));

    private void Hear(long partner) => Follow();

    /// <summary>
    /// Relies on the visibility that TurnTo has set. While a conversation is open, nothing is
    /// refreshed from here.
    /// </summary>
    private void Follow()
    {
        if (inbox is { Visible: true })
            ShowInbox();
        else if (page is { Visible: true })
            page.Follow();
    }

    private void TurnTo(GameUIComponent? part, string heading)
    {
        title?.Text = heading;
        back?.Visible = part != inbox;
        inbox?.SetVisible(part == inbox);
        page?.SetVisible(part == page);
        conversation?.SetVisible(part == conversation);
    }

    private void ShowInbox()
    {
        TurnTo(inbox, LocaleMod.GetString("MailTitle"));
        // The rows are built anew each time, so a refresh cannot double them: chats come first,
        // then the letters from last to first.
        rows!.Clear();
        foreach (var chat in PrivateChats.All)
            rows.AddChild<InboxRow>().ShowChat(chat, () => ShowChat(chat));
        foreach (var letter in Letters.All.Reverse())
            rows.AddChild<InboxRow>().ShowLetter(letter, () => ShowLetter(letter));
        // Chats without a line are not in All, so they do not keep this notice away.
        empty?.Visible = rows.ChildCount == 0;
    }

    private void ShowChat(ChatLog chat)
    {
        TurnTo(conversation, chat.Name);
        conversation?.Open(chat.TargetId);
    }

    private void ShowLetter(DMail letter)
    {
        TurnTo(page, LocaleMod.GetString("MailTitle"));
        page?.Show(letter);
    }
}
