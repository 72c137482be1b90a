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
        SetCloseBtnID("Shade");
        SetCloseBtnID("Window:Top:CloseBtn");
        conversation = Make<Conversation>("Window:Conversation");
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        conversation?.Open(Talk.Everybody);
    }
}
