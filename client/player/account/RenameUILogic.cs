/*
 * Sends the name that the player typed and waits for the server's answer, which either hides the
 * dialog or empties the field for another try. OnInit registers for that answer and Dispose
 * unregisters, so hiding the dialog does not end the registration. The parameter of OnShow decides
 * whether ClickCloseMe may hide the dialog without a new name.
 */
using BrixGame.Events;
using msg;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>Asks for a new name. Unless it is opened with true, only a name that the server takes closes it.</summary>
[UILogicHandler(Template)]
public sealed class RenameUILogic : UILogicBase
{
    public const string Template = "UI-Rename";

    private bool isVisibleCloseBtn;
    private GameButton? btnClose, CloseMe, SendChgName;
    private GameInputField? InputField;

    public override void OnInit()
    {
        btnClose = Make<GameButton>("Button");
        CloseMe = Make<GameButton>("Image:CloseBtn");
        InputField = Make<GameInputField>("Image:InputField");
        SendChgName = Make<GameButton>("Image:UpgradeBtn");
        btnClose?.AddClickCallBack(onClickBack);
        CloseMe?.AddClickCallBack(ClickCloseMe);
        SendChgName?.AddClickCallBack(ClickSendChgNameBtn);
        MsgHandler.Reg(MsgDef.SCModHumanName, OnSCModHumanName);
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        // Only a boxed true allows closing; null or another value, such as the string "true", does
        // not.
        isVisibleCloseBtn = param is true;
        CloseMe?.Visible = isVisibleCloseBtn;
        // When the player has no name yet, the field keeps the text it had.
        if (PlayerInfo.Instance.GetPlayerName() is { Length: > 0 } name)
            InputField?.Text = name;
    }

    /// <summary>
    /// Puts this way of closing under the same check as the CloseMe button, which is only hidden by
    /// OnShow.
    /// </summary>
    public override void onClickClose(SceneObject sceneObject) => ClickCloseMe(sceneObject);

    public override void Dispose()
    {
        base.Dispose();
        MsgHandler.UnReg(MsgDef.SCModHumanName, OnSCModHumanName);
    }

    private void ClickCloseMe(SceneObject clicked)
    {
        if (isVisibleCloseBtn)
            Functions.UI.HideUI(Template);
    }

    private void ClickSendChgNameBtn(SceneObject clicked)
    {
        if (InputField?.Text is { Length: > 0 } name)
            Functions.Net.Send.SafeInvoke(new CSModHumanName { Name = name });
        else
            UITips.ShowTextTipsinCenter.SafeInvoke(LocaleMod.GetString("Name is Null!"));
    }

    private void OnSCModHumanName(object message)
    {
        if (((SCModHumanName)message).Result)
            Functions.UI.HideUI(Template);
        else
            InputField?.Text = "";
    }
}
