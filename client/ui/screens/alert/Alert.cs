using Stage;

namespace BrixGame;

/// <summary>The game's one message box. Another question takes the place of one that is still open.</summary>
[ForScripts]
[UILogicHandler(Template)]
public sealed class Alert : UILogicBase
{
    private const string Template = "UI-Alert";

    /// <summary>Seconds in which a box that has just come up cannot be closed by a tap beside it: the finger may have been busy there.</summary>
    private const float Grace = 0.5f;

    // The question, as it was asked last.
    private static AlertType alertType;
    private static string contentStr = "";
    private static string iconImage = "";
    private static Action<CloseEvent>? closeAction;
    private static Action? confirmAction;
    private static int diamond_count;
    private static int[] itemids = [];
    private static int[] itemCounts = [];
    private static string countdown = "";
    private static (string? Left, string? Mid, string? Right) captions;
    private static int AlertOrderCount;

    private static Alert? open;

    private GameUIComponent? ComAlert1, ComAlert2, ComAlert3;
    private GameLabel? lbContent, lbContent2, lbCountdown, leftBtnLabel, midBtnLabel, rightBtnLabel;
    private GameLabel? alert3_content, alert3_diamondCount;
    private GameButtonConfirm? alert3_confirm_btn;
    private GameUIContainer? alert3_itemsContainer;
    private GameImage? iconImageCom;
    private GameButton? CloseButton;
    private double shownAt;

    public enum AlertType
    {
        /// <summary>A question with two answers.</summary>
        Alert1,

        /// <summary>A notice.</summary>
        Alert2,

        /// <summary>Items that can be had for diamonds.</summary>
        Alert3,
    }

    /// <summary>Whether the player can only agree: then there is no way round the answer that somebody waits for.</summary>
    private static bool IsAnswerDue => alertType == AlertType.Alert2 && closeAction is null && confirmAction is not null;

    /// <summary>Shows a text, and calls when the player agrees.</summary>
    /// <param name="hideAlert1">Whether there is nothing to choose.</param>
    public static void Show(string content, Action? confirmFunc, bool hideAlert1 = false, string iconName = "", string alertUI = Template) =>
        Ask(hideAlert1 ? AlertType.Alert2 : AlertType.Alert1, content, iconName, null, confirmFunc, alertUI);

    /// <summary>Shows a text, and calls with the answer, whatever it is.</summary>
    public static void ShowExt(string content, Action<CloseEvent>? closeFunc, bool hideAlert1 = false, string iconName = "", string alertUI = Template) =>
        Ask(hideAlert1 ? AlertType.Alert2 : AlertType.Alert1, content, iconName, closeFunc, null, alertUI);

    /// <summary>Offers items for diamonds.</summary>
    public static void ShowExt(string content, string confirm_text, int diamond_count, int[] itemids, int[] itemCounts, Action<CloseEvent>? closeFunc, Action? confirmFunc, string alertUI = Template)
    {
        (Alert.diamond_count, Alert.itemids, Alert.itemCounts) = (diamond_count, itemids, itemCounts);
        Ask(AlertType.Alert3, content, "", closeFunc, confirmFunc, alertUI);
    }

    public static void Hide(string alertUI = Template) => Functions.UI.HideUI(alertUI);

    /// <summary>Gives the next message box another place in the order of drawing.</summary>
    public static void SetAlertOrder(int value) => AlertOrderCount = value;

    /// <summary>Writes how much time is left to answer.</summary>
    public static void setCDTimer(string cdTime)
    {
        countdown = cdTime;
        open?.lbCountdown?.Text = cdTime;
    }

    /// <summary>Writes something else on the buttons, until the box is answered: left and right of a question, and that of a notice.</summary>
    public static void SetbtnShowText(string left, string mid, string right)
    {
        captions = (left, mid, right);
        open?.FillCaptions();
    }

    public static void RevertBtnText()
    {
        captions = default;
        open?.FillCaptions();
    }

    public override void OnInit()
    {
        base.OnInit();
        ComAlert1 = Make<GameUIComponent>("Alert1");
        ComAlert2 = Make<GameUIComponent>("Alert2");
        ComAlert3 = Make<GameUIComponent>("Alert3");
        lbContent = Make<GameLabel>("Alert1:Text");
        lbContent2 = Make<GameLabel>("Alert2:Text");
        lbCountdown = Make<GameLabel>("Alert1:Time-Text");
        iconImageCom = Make<GameImage>("Alert1:Image");
        leftBtnLabel = Make<GameLabel>("Alert1:Button-QuXiao:Text");
        midBtnLabel = Make<GameLabel>("Alert2:Button-QueRen:Text");
        rightBtnLabel = Make<GameLabel>("Alert1:Button-QueRen:Text");
        alert3_content = Make<GameLabel>("Alert3:Text");
        alert3_itemsContainer = Make<GameUIContainer>("Alert3:GridGroup");
        alert3_diamondCount = Make<GameLabel>("Alert3:Button-QueRen:Image:Text");
        alert3_confirm_btn = Make<GameButtonConfirm>("Alert3:Button-QueRen");
        alert3_confirm_btn?.ClickTipStr = "CLickToConsumeDiamond";

        alert3_confirm_btn?.AddClickCallBack(onClickConfirm);
        Make<GameButton>("Alert1:Button-QueRen")?.AddClickCallBack(onClickConfirm);
        Make<GameButton>("Alert2:Button-QueRen")?.AddClickCallBack(onClickConfirm);
        Make<GameButton>("Alert1:Button-QuXiao")?.AddClickCallBack(onClickCancel);
        CloseButton = Make<GameButton>("Button");
        CloseButton?.AddClickCallBack(OnClickClose);
        Make<GameUIComponent>("CloseBtn")?.AddClickCallBack(onClickBack);
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        open = this;
        Fill();
    }

    public override void OnHide()
    {
        base.OnHide();
        if (open == this)
            open = null;
    }

    /// <summary>A tap beside the box.</summary>
    public override void onClickBack(SceneObject sceneObject)
    {
        if (!IsAnswerDue && Time.UnscaledNow - shownAt > Grace)
            OnClickClose(sceneObject);
    }

    private static void Ask(AlertType type, string content, string icon, Action<CloseEvent>? closeFunc, Action? confirmFunc, string alertUI)
    {
        (alertType, contentStr, iconImage, closeAction, confirmAction) = (type, content, icon, closeFunc, confirmFunc);
        var last = open;
        Functions.UI.ShowUI(alertUI);
        // A screen that is shown already is not shown again.
        if (open == last)
            last?.Fill();
    }

    private void Fill()
    {
        shownAt = Time.UnscaledNow;
        ComAlert1?.Visible = alertType == AlertType.Alert1;
        ComAlert2?.Visible = alertType == AlertType.Alert2;
        ComAlert3?.Visible = alertType == AlertType.Alert3;
        CloseButton?.Visible = !IsAnswerDue;

        lbContent?.Text = contentStr;
        lbContent2?.Text = contentStr;
        lbCountdown?.Text = countdown;
        iconImageCom?.Visible = iconImage.Length > 0;
        if (iconImage.Length > 0)
            iconImageCom?.Sprite = iconImage;

        FillCaptions();
        if (alertType == AlertType.Alert3)
            FillItems();

        if (AlertOrderCount == 0)
            return;

        SetOrderInLayer(AlertOrderCount);
        AlertOrderCount = 0;
    }

    private void FillCaptions()
    {
        leftBtnLabel?.Text = captions.Left ?? LocaleMod.GetString("QuXiao");
        midBtnLabel?.Text = captions.Mid ?? LocaleMod.GetString("QueRen");
        rightBtnLabel?.Text = captions.Right ?? LocaleMod.GetString("QueRen");
    }

    private void FillItems()
    {
        alert3_itemsContainer?.Clear();
        for (var i = 0; i < itemids.Length; i++)
            alert3_itemsContainer?.AddChild<AlertItem>().SetInfo(itemids[i], itemCounts[i]);

        alert3_content?.Text = contentStr;
        alert3_diamondCount?.Text = $"{diamond_count}";
        alert3_confirm_btn?.Change2NoneClick();
    }

    private void onClickConfirm(SceneObject sceneObject) => Answer(CloseEvent.CloseTypes.Yes);

    private void onClickCancel(SceneObject sceneObject) => Answer(CloseEvent.CloseTypes.No);

    private void OnClickClose(SceneObject sceneObject) => Answer(CloseEvent.CloseTypes.Close);

    /// <summary>Closes the box and then tells the answer: whoever hears it may ask the next question.</summary>
    private void Answer(CloseEvent.CloseTypes answer)
    {
        var (close, confirm) = (closeAction, confirmAction);
        (closeAction, confirmAction, countdown) = (null, null, "");
        CloseFrame();
        RevertBtnText();

        if (close is not null)
            close(new CloseEvent(answer));
        else if (answer == CloseEvent.CloseTypes.Yes)
            confirm?.Invoke();
    }
}
