/*
 * Shows one of two alerts, each with a button that opens the account centre and closes the dialog.
 * Open passes the enum's name as the parameter, and OnShow turns it back into the value that picks
 * the alert.
 */
using Stage;

namespace BrixGame;

/// <summary>Asks the player to go to the account centre. It is opened with the name of a <see cref="FACEBOOK_TIPS_TYPE"/>.</summary>
[UILogicHandler(Template)]
public sealed class FacebookBindingTipsUILogic : UILogicBase
{
    private const string Template = "UI-FacebookTips";

    private GameButton? btnBinding, btnChange;
    private GameUIComponent? uibinding, uichange;

    public static void Open(FACEBOOK_TIPS_TYPE type) => Functions.UI.ShowUI(Template, type.ToString());

    public override void OnInit()
    {
        base.OnInit();
        SetShadeID("CloseBtn");
        SetCloseBtnID("bg:Button");
        uibinding = Make<GameUIComponent>("Alert3");
        uichange = Make<GameUIComponent>("Alert1");
        btnBinding = Make<GameButton>("Alert3:Button-QueRen");
        btnChange = Make<GameButton>("Alert1:Button-QueRen");
        btnBinding?.AddClickCallBack(OpenCentre);
        btnChange?.AddClickCallBack(OpenCentre);
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        // Without a parameter both alerts keep the visibility they had.
        if (param is null)
            return;

        var type = Enum.Parse<FACEBOOK_TIPS_TYPE>((string)param);
        // Parse throws on an unknown name but accepts a number: "7" becomes an undefined value,
        // which would hide both alerts if it went on from here.
        if (!Enum.IsDefined(type))
            return;

        uibinding?.Visible = type == FACEBOOK_TIPS_TYPE.BindUI;
        uichange?.Visible = type == FACEBOOK_TIPS_TYPE.ChangeUI;
    }

    private void OpenCentre(SceneObject clicked)
    {
        PlatformSDK.Instance.OpenPlatCenter();
        CloseFrame();
    }
}
