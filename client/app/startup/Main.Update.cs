/*
 * Ties the engine's update events to the loading screen and to the logs. OnSdkInited and
 * initEngine attach the handlers: ShowUpdateAlert asks the player, onUpdateRes feeds the bar, and
 * OnStratOrEndDownload switches the byte count on and off. IsNeedResUpdate links the question to
 * the reports, so that only a download announced with a size is logged. Failures go through
 * TellTrouble where a new try can help, and through TellEnd where it cannot.
 */
using BrixEngine;
using BrixGame.Events;

namespace BrixGame;

public sealed partial class Main
{
    private const string WriteError = "WRITE_ERROR";

    /// <summary>A download that the player was asked about is pending.</summary>
    public bool IsNeedResUpdate { get; private set; }

    private void ShowUpdateAlert(int total)
    {
        if (LoadingScreen.Inst is not { } screen)
        {
            // The screen opens in the next frame at the latest.
            Common.NextFrameExecute += () => ShowUpdateAlert(total);
            return;
        }

        // Set before ShowAlert, which may ask for the download at once; the text line and the end
        // of the download both read this size.
        screen.TotalSize = total;
        screen.ShowAlert(total);
        IsNeedResUpdate = total > 0;
        if (IsNeedResUpdate)
            PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.CUSTOM_EVENT, "RES_UPDATE_ALERT", "Start");
    }

    private static void onUpdateRes(string[] bundles)
    {
        LoadingScreen.ShowLoading($"{LoadingScreen.LoadingTipsStr}0M/{LocaleMod.BytesChange(LoadingScreen.Inst?.TotalSize ?? 0)}");
        BrixRootCore.ResMgr.SetProgress(bundles, LoadingScreen.SetProgress, null);
    }

    private void OnStratOrEndDownload(bool isStart)
    {
        if (LoadingScreen.Inst is { } screen)
            screen.Startdownload = isStart;
        if (!IsNeedResUpdate)
            return;

        if (isStart)
        {
            Common.NextFrameExecute += ReportDownloadStart;
            return;
        }
        // Cleared at the end, so that a later download is reported only after a new alert.
        IsNeedResUpdate = false;
        Common.NextFrameExecute += ReportDownloadEnd;
    }

    private static void ReportDownloadStart() => PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.Net_Res_DownLoad, PMLQ_DETAIL.begin, "");

    private static void ReportDownloadEnd()
    {
        PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.Net_Res_DownLoad, PMLQ_DETAIL.end, "");
        AdUtil.LogUpdateRes();
    }

    private static void NetWorkDownWWWError(string name, string error)
    {
        // A failed write comes under this name in place of a file's. Once the disk alert is up,
        // HideLoading no longer closes the screen.
        if (name == WriteError)
            LoadingScreen.Inst?.ShowDiskAlert();
        else
            PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.DOWNRES_NET_ERROR, "DL_FIlE_ERROR", $"{name}|{error}");
    }

    /// <summary>The content server cannot be reached, after several tries: the player decides when to try again.</summary>
    private static void OnNetWorkError(bool failed)
    {
        if (failed)
            TellTrouble("UpdateFailed", "The new content cannot be loaded. Please check your connection.", BrixRootCore.ResMgr.RetryUpdate);
    }

    /// <summary>
    /// The screen forgets tryAgain before it runs it, so a try that fails at once can put up the
    /// panel anew.
    /// </summary>
    private static void TellTrouble(string key, string text, Action tryAgain) =>
        LoadingScreen.ShowTrouble(LocaleMod.GetTextOr(key, text), LocaleMod.GetTextOr("TryAgain", "Try again"), tryAgain);

    /// <summary>Tells what no second try can mend.</summary>
    private static void TellEnd(string key, string text) =>
        LoadingScreen.ShowTrouble(LocaleMod.GetTextOr(key, text), LocaleMod.GetTextOr("Quit", "Quit"), QuitGame);
}
