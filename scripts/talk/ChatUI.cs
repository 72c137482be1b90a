/*
 * Opens the conversation with everybody in a window of its own and leaves the talking to
 * Conversation. While shown, it closes itself when the player visits a neighbour.
 */
namespace BrixGame;

/// <summary>The village's chat.</summary>
[UILogicHandler(Template)]
public sealed class ChatUI : UILogicBase
{
    public const string Template = "UI-Chat";

    private Conversation? conversation;

    public override void OnInit()
    {
        base.OnInit();
        SetShadeID("Shade");
        SetCloseBtnID("Window:Top:CloseBtn");
        conversation = Make<Conversation>("Window:Conversation");
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        Events.Game.VisitNeighborHome += Leave;
        conversation?.Open(Talk.Everybody);
    }

    public override void OnHide()
    {
        base.OnHide();
        // Undoes the subscription of OnShow, which is made anew at each opening.
        Events.Game.VisitNeighborHome -= Leave;
    }

    private void Leave(long host, int way) => CloseFrame();
}
