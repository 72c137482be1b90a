using BrixGame.Events;
using msg;
using Stage;

namespace BrixGame;

/// <summary>Takes the key with which a lost farm is found again. The scripts place it in a screen of theirs.</summary>
[ForScripts]
public sealed class AccountAppealPanel : GameUIComponent
{
    private const int WriteSomething = 10411;

    private GameInputField? input;
    private GameButton? btnClose, btnOk;

    /// <summary>Whoever holds the key can take the farm: it is not left behind, however the panel is closed.</summary>
    public override void OnHide()
    {
        base.OnHide();
        input?.Text = "";
    }

    protected override void OnInit()
    {
        base.OnInit();
        input = Make<GameInputField>("Centre:Find:InputField");
        btnClose = Make<GameButton>("BG:Top:CloseBtn");
        btnOk = Make<GameButton>("Centre:Find:btnQuRen");
        btnClose?.AddClickCallBack(OnClickBtn);
        btnOk?.AddClickCallBack(OnClickBtn);
    }

    private void OnClickBtn(SceneObject clicked)
    {
        if (clicked == btnOk?.sceneObject)
        {
            if (input?.Text is not { Length: > 0 } key)
            {
                UITips.ShowTextTipsinCenter.SafeInvoke(ConfStr.Get(WriteSomething)?.strContent ?? "");
                return;
            }

            Functions.Net.Send.SafeInvoke(new CSHumanFindKey { FindKey = key });
        }

        Visible = false;
    }
}
