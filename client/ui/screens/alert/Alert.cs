using Stage;

namespace BrixGame;

/// <summary>The game's one message box. Another question covers one that is still open, which comes back when that is answered.</summary>
[ForScripts]
[UILogicHandler(Template)]
public sealed class Alert : UILogicBase
{
    private const string Template = "UI-Alert";

    // Questions that wait for their answers behind the present one, the latest on top.
    private static readonly Stack<AlertQuestion> covered = [];

    private static AlertQuestion? question;
    private static int AlertOrderCount;

    // Callers set these before they ask.
    private static AlertCaptions nextCaptions;
    private static (string Text, int Frame) nextCountdown = ("", 0);

    private static Alert? open;
    private static bool isReplacing;

    private GameUIComponent? ComAlert1, ComAlert2, ComAlert3;
    private GameLabel? lbContent, lbContent2, lbCountdown, leftBtnLabel, midBtnLabel, rightBtnLabel;
    private GameLabel? alert3_content, alert3_diamondCount;
    private GameButtonConfirm? alert3_confirm_btn;
    private GameUIContainer? alert3_itemsContainer;
    private GameImage? iconImageCom;
    private GameButton? CloseButton;
    private bool isAnswering;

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
    internal static bool IsAnswerDue => question is { IsDue: true };

    /// <summary>Whether such a notice is up, or will come back from behind another question.</summary>
    internal static bool IsAnyAnswerDue => IsAnswerDue || covered.Any(static earlier => earlier.IsDue);

    /// <summary>Shows a text, and calls when the player agrees.</summary>
    /// <param name="hideAlert1">Whether there is nothing to choose.</param>
    public static void Show(string content, Action? confirmFunc, bool hideAlert1 = false, string iconName = "", string alertUI = Template) =>
        Ask(new AlertQuestion(hideAlert1 ? AlertType.Alert2 : AlertType.Alert1, content, alertUI) { iconImage = iconName, confirmAction = confirmFunc });

    /// <summary>Shows a text, and calls with the answer, whatever it is.</summary>
    public static void ShowExt(string content, Action<CloseEvent>? closeFunc, bool hideAlert1 = false, string iconName = "", string alertUI = Template) =>
        Ask(new AlertQuestion(hideAlert1 ? AlertType.Alert2 : AlertType.Alert1, content, alertUI) { iconImage = iconName, closeAction = closeFunc });

    /// <summary>Offers items for diamonds.</summary>
    public static void ShowExt(
        string content, string confirm_text, int diamond_count, int[] itemids, int[] itemCounts,
        Action<CloseEvent>? closeFunc, Action? confirmFunc, string alertUI = Template) =>
        Ask(new AlertQuestion(AlertType.Alert3, content, alertUI)
        {
            diamond_count = diamond_count,
            itemids = itemids,
            itemCounts = itemCounts,
            closeAction = closeFunc,
            confirmAction = confirmFunc,
        });

    /// <summary>Takes the box away. Who waits for any answer hears that it was closed.</summary>
    public static void Hide(string alertUI = Template)
    {
        var ended = TakeAll();
        Functions.UI.HideUI(alertUI);
        foreach (var each in ended)
            each.Tell(CloseEvent.CloseTypes.Close);
    }

    /// <summary>Gives the next message box another place in the order of drawing.</summary>
    public static void SetAlertOrder(int value) => AlertOrderCount = value;

    /// <summary>Writes how much time is left to answer.</summary>
    public static void setCDTimer(string cdTime)
    {
        if (question is null)
            nextCountdown = (cdTime, Time.FrameCount);
        question?.Countdown = cdTime;
        open?.lbCountdown?.Text = cdTime;
    }

    /// <summary>Writes something else on the buttons, for the open question or the one that is asked next: left and right of a question, and that of a notice.</summary>
    public static void SetbtnShowText(string left, string mid, string right)
    {
        var captions = new AlertCaptions(left, mid, right);
        if (question is null)
            nextCaptions = captions;
        question?.SetCaptions(captions);
        open?.FillCaptions();
    }

    public static void RevertBtnText()
    {
        nextCaptions = default;
        question?.SetCaptions(default);
        open?.FillCaptions();
    }

    /// <summary>Forgets the open question and all behind it, without an answer: the game that they belong to is over.</summary>
    internal static void Forget() => TakeAll();

    /// <summary>Takes the questions away whose answers one of these methods waits for, and answers none of them. The others stay.</summary>
    internal static void Withdraw(params Delegate[] listeners)
    {
        var others = Array.FindAll([.. covered], one => !one.IsHeardBy(listeners));
        covered.Clear();
        foreach (var one in others.Reverse())
            covered.Push(one);

        if (question?.IsHeardBy(listeners) != true)
            return;

        var screen = question.Screen;
        question = null;
        if (covered.TryPop(out var earlier))
            Present(earlier);
        else
            Functions.UI.HideUI(screen);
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
        if (open != this)
            return;
        open = null;
        // All screens are taken down when their game is: an answer would act on the next one.
        if (!isAnswering)
            TakeAll();
    }

    /// <summary>A tap beside the box.</summary>
    public override void onClickBack(SceneObject sceneObject)
    {
        if (!IsAnswerDue && grace.IsOver)
            OnClickClose(sceneObject);
    }

    private static void Ask(AlertQuestion asked)
    {
        // A box that was hidden before its template had come could not forget its question.
        if (question is not null && !FrameMgr.Instance.IsVisible(question.Screen))
            TakeAll();

        asked.Captions = question?.TakeFreshCaptions() ?? nextCaptions;
        asked.Countdown = nextCountdown.Frame == Time.FrameCount ? nextCountdown.Text : "";
        (nextCaptions, nextCountdown) = (default, ("", 0));
        // Who reads the same words again has one question to answer: the last. But what must be confirmed stays so, and who
        // insists on an answer asks again as soon as he is replaced: for ever, if that replaced the other.
        var earlier = TakeAll();
        var repeated = isReplacing ? [] : Array.FindAll(earlier, one => one.contentStr == asked.contentStr && (asked.IsDue || !one.IsDue));
        foreach (var one in earlier.Except(repeated).Where(static one => one.IsAwaited).Reverse())
            covered.Push(one);
        Present(asked);
        if (repeated.Length == 0)
            return;

        isReplacing = true;
        foreach (var one in repeated.Where(one => !one.HasListenerOf(asked)))
            one.Tell(CloseEvent.CloseTypes.Close);
        isReplacing = false;
    }

    private static void Present(AlertQuestion next)
    {
        question = next;
        var last = open;
        Functions.UI.ShowUI(next.Screen);
        // A screen that is shown already is not shown again.
        if (open == last)
            last?.Fill();
    }

    private static AlertQuestion[] TakeAll()
    {
        AlertQuestion[] all = question is null ? [.. covered] : [question, .. covered];
        question = null;
        covered.Clear();
        return all;
    }

    private void Fill()
    {
        if (question is not { } shown)
            return;

        grace.Begin();
        ComAlert1?.Visible = shown.alertType == AlertType.Alert1;
        ComAlert2?.Visible = shown.alertType == AlertType.Alert2;
        ComAlert3?.Visible = shown.alertType == AlertType.Alert3;
        CloseButton?.Visible = !IsAnswerDue;

        lbContent?.Text = shown.contentStr;
        lbContent2?.Text = shown.contentStr;
        lbCountdown?.Text = shown.Countdown;
        iconImageCom?.Visible = shown.iconImage.Length > 0;
        if (shown.iconImage.Length > 0)
            iconImageCom?.Sprite = shown.iconImage;

        FillCaptions();
        if (shown.alertType == AlertType.Alert3)
            FillItems(shown);

        if (AlertOrderCount == 0)
            return;

        SetOrderInLayer(AlertOrderCount);
        AlertOrderCount = 0;
    }

    private void FillCaptions()
    {
        leftBtnLabel?.Text = question?.Captions.Left ?? LocaleMod.GetString("QuXiao");
        midBtnLabel?.Text = question?.Captions.Mid ?? LocaleMod.GetString("QueRen");
        rightBtnLabel?.Text = question?.Captions.Right ?? LocaleMod.GetString("QueRen");
    }

    private void FillItems(AlertQuestion offer)
    {
        alert3_itemsContainer?.Clear();
        for (var i = 0; i < offer.itemids.Length; i++)
            alert3_itemsContainer?.AddChild<AlertItem>().SetInfo(offer.itemids[i], offer.itemCounts[i]);

        alert3_content?.Text = offer.contentStr;
        alert3_diamondCount?.Text = $"{offer.diamond_count}";
        alert3_confirm_btn?.Change2NoneClick();
    }

    private void onClickConfirm(SceneObject sceneObject) => Answer(CloseEvent.CloseTypes.Yes);

    private void onClickCancel(SceneObject sceneObject) => Answer(CloseEvent.CloseTypes.No);

    private void OnClickClose(SceneObject sceneObject) => Answer(CloseEvent.CloseTypes.Close);

    /// <summary>Closes the box and then tells the answer: whoever hears it may ask the next question.</summary>
    private void Answer(CloseEvent.CloseTypes answer)
    {
        var answered = question;
        question = null;
        isAnswering = true;
        CloseFrame();
        isAnswering = false;

        answered?.Tell(answer);
        if (question is null && covered.TryPop(out var earlier))
            Present(earlier);
    }
}
