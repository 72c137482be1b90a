namespace BrixGame;

/// <summary>The screen around the panel that finds a lost farm. It goes when the panel does.</summary>
[UILogicHandler("UI-Appeal")]
public sealed class AppealUI : UILogicBase
{
    private AccountAppealPanel? panel;

    public override void OnInit()
    {
        base.OnInit();
        NeedUpdateByFrame = true;
        SetShadeID("Shade");
        panel = Make<AccountAppealPanel>("Panel");
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        panel?.Visible = true;
    }

    public override void Update()
    {
        if (panel is { Visible: false })
            CloseFrame();
    }
}
