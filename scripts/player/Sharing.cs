/*
 * Handles one share at a time. Share looks up the conditions and the text, remembers the row and
 * the callback, and hands the text to the platform; HasShared later reports a success to the
 * server and runs the callback. The two fields are set and cleared together, and a non-null shared
 * means that a share is under way.
 */
using BrixGame.SDKFunctions;
using msg;
using Stage;

namespace BrixGame;

/// <summary>Lets a player whose account is bound tell friends of round levels and of achievements.</summary>
public sealed class Sharing : BrixModule
{
    private ConfSharingConditions? shared;
    private Action? afterwards;

    public override void Start()
    {
        FBShare.CheckIsOpenFBShareFun += static (kind, value) =>
            PlayerInfo.Instance.ISFBBinding && ConditionsOf(kind) is { } row && Array.IndexOf(row.ConditionValue, value) >= 0;
        FBShare.Share += Share;
        FBShare.ShareResult += HasShared;
        Events.Game.ClearGameData += () => (shared, afterwards) = (null, null);
    }

    private static ConfSharingConditions? ConditionsOf(FB_SHARE_TYPE kind) => ConfSharingConditions.array.FirstOrDefault(row => row.FBType == (int)kind);

    private void Share(FB_SHARE_TYPE kind, Transform button, UILogicBase screen, Action? then)
    {
        // A second share is ignored while one is pending, and so is a kind without conditions or
        // text; the callback is then not run.
        if (shared is not null || ConditionsOf(kind) is not { } row || ConfFBShare.Get(row.SharingType) is not { } news)
            return;

        (shared, afterwards) = (row, then);
        PlatformSDK.Instance.FBTextShare(news.title, news.content, news.linkUrl, news.pictureUrl);
    }

    private void HasShared(bool isSent, string message)
    {
        // Cleared before the callback runs, so that it may start another share itself.
        var (row, then) = (shared, afterwards);
        (shared, afterwards) = (null, null);
        if (isSent && row is not null)
            Server.Send(new CSFaceShareSuccssd { Shareid = row.FBType });
        // Runs after a failed share too.
        then?.Invoke();
    }
}
