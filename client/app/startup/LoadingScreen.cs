using BrixEngine;

namespace BrixGame;

/// <summary>Covers the window until the game is playable: progress, the question before a download, what went wrong, and the full disk.</summary>
[ForScripts]
[UILogicHandler(Template)]
public sealed class LoadingScreen : UILogicBase
{
    public const string Template = "UI-Loading";

    /// <summary>The part of the bar that a download fills; the rest is for what follows it.</summary>
    private const float DownloadShare = 0.6f;

    private static bool IsInitUiKitInfo;

    private GameProgressBar? bar;
    private GameLabel? content;
    private UpdateAlert? comUpdateAlert;
    private GameUIComponent? DiskFullRoot;
    private GameUIComponent? trouble;
    private GameLabel? troubleText, troubleAnswer;
    private Action? answered;
    private bool IsShowDiskFull;
    private float progressRange = 1;
    private float progressFrontValue;
    private float downloaded;
    private int? hintIdx;

    public static string LoadingTipsStr => LocaleMod.GetTextOr("DownloadingUpdate", "Downloading update:");

    public static string NewVersionDownTipStr => LocaleMod.GetTextOr("FileSize", "file size:");

    public static LoadingScreen? Inst { get; private set; }

    public static bool IsUp => FrameMgr.Instance.IsVisible(Template);

    /// <summary>Whether a download runs: the text line then counts its bytes.</summary>
    public bool Startdownload
    {
        get;
        set
        {
            if (field && !value && TotalSize > 0)
            {
                // The last report may still come: it shall not count for what follows.
                (downloaded, progressRange, progressFrontValue) = (DownloadShare, 0, 0);
                ShowText("");
            }

            field = value;
        }
    }

    /// <summary>Bytes of the pending download.</summary>
    public int TotalSize { get; set; }

    public static void ShowLoading(string title)
    {
        // While it stays, one loading goes over into the next, and the bar goes on.
        if (Inst is { Frame: not { IsOnDisplay: true, IsClosing: false } } hidden)
            hidden.EmptyBar();
        Functions.UI.ShowUI(Template);
        if (Inst is not { } screen)
            return;

        screen.ShowContent(true);
        screen.ShowText(title);
        if (GameState.CurrentState > States.PRELOAD && title.Length == 0)
            screen.AdvanceHints();
        InputManager.Inst.SetMainJoyStickVisible(false);
    }

    /// <param name="progress">From 0 to 1 of the present part of the loading.</param>
    public static void SetProgress(float progress)
    {
        if (Inst is not { } screen)
            return;

        screen.ShowValue(screen.progressFrontValue + screen.progressRange * progress);
        if (screen.Startdownload)
            screen.ShowText($"{LoadingTipsStr} {LocaleMod.BytesChange((int)(screen.TotalSize * progress))} / {LocaleMod.BytesChange(screen.TotalSize)}");
    }

    /// <summary>Lets the next part of the loading fill a share of the bar from a start on.</summary>
    public static void SetProgressParam(float range, float start)
    {
        if (Inst is { } screen)
            (screen.progressRange, screen.progressFrontValue) = (range, start);
    }

    public static void HideLoading()
    {
        if (Inst is null or { IsShowDiskFull: true })
            return;

        Functions.UI.HideUI(Template);
        LoadingControl.LoadingEnd();
    }

    public static void HideLoadContent() => Inst?.ShowContent(false);

    /// <summary>Tells the player why it does not go on. He answers with the panel's one button.</summary>
    public static void ShowTrouble(string text, string answer, Action answered)
    {
        if (Inst is not { } screen)
        {
            // The screen opens in the next frame at the latest.
            Events.Common.NextFrameExecute += () => ShowTrouble(text, answer, answered);
            return;
        }

        screen.troubleText?.Text = text;
        screen.troubleAnswer?.Text = answer;
        screen.answered = answered;
        screen.trouble?.Visible = true;
    }

    public static void ShowReturnMainLoading()
    {
        ShowLoading("");
        HideLoadContent();
    }

    public override void OnInit()
    {
        base.OnInit();
        AutoDestroy = false;
        Inst = this;
        bar = Make<GameProgressBar>("loadingPb");
        content = Make<GameLabel>("loadContent");
        comUpdateAlert = Make<UpdateAlert>("Update");
        DiskFullRoot = Make<GameUIComponent>("DiskFull");
        Make<GameUIComponent>("DiskFull:bg:Button")?.AddClickCallBack(_ => ExitGame());
        trouble = Make<GameUIComponent>("Trouble");
        troubleText = Make<GameLabel>("Trouble:bg:Text");
        troubleAnswer = Make<GameLabel>("Trouble:bg:Button:Label");
        Make<GameUIComponent>("Trouble:bg:Button")?.AddClickCallBack(_ => Answer());
        comUpdateAlert?.Visible = false;
        DiskFullRoot?.Visible = false;
        trouble?.Visible = false;
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        if (IsInitUiKitInfo)
            return;

        IsInitUiKitInfo = true;
        Events.Common.NextFrameExecute += InitUiKit;
    }

    /// <summary>There is no way back from the loading.</summary>
    public override void onClickBack(Stage.SceneObject sceneObject)
    {
    }

    public void ShowAlert(int total)
    {
        if (comUpdateAlert is null || LaunchOptions.Current.Picture.Length > 0)
        {
            // Nobody could answer: better the new content unasked than none.
            BrixRootCore.ResMgr.GoGetWWWFromServer();
            return;
        }

        comUpdateAlert.SetInfo(total);
        comUpdateAlert.Visible = true;
    }

    /// <summary>Tells the player that the disk is full. From now on the only way is out.</summary>
    public void ShowDiskAlert()
    {
        IsShowDiskFull = true;
        DiskFullRoot?.Visible = true;
    }

    public void ExitGame() => Main.QuitGame();

    private void InitUiKit()
    {
        if (CanvasScaler is { } scaler && Transform is { } root)
            UiKitUtils.InitResolution(scaler, root);
    }

    private void Answer()
    {
        trouble?.Visible = false;
        var next = answered;
        answered = null;
        next?.Invoke();
    }

    private void ShowContent(bool visible)
    {
        bar?.Visible = visible;
        content?.Visible = visible;
    }

    private void EmptyBar()
    {
        downloaded = 0;
        bar?.Value = 0;
    }

    /// <summary>The value of the present part of the loading. Whoever watches the bar never sees it go back.</summary>
    private void ShowValue(float value)
    {
        var share = Startdownload ? value * DownloadShare : downloaded + (1 - downloaded) * value;
        bar?.Value = Math.Max(bar.Value, share);
    }

    private void ShowText(string text) => content?.Text = text;

    private void AdvanceHints()
    {
        // The language may have been changed since the last one.
        var hints = LocaleMod.GetString("LoadingHint").Split('|');
        var next = ((hintIdx ?? Random.Shared.Next(hints.Length)) + 1) % hints.Length;
        hintIdx = next;
        ShowText(hints[next]);
    }
}
