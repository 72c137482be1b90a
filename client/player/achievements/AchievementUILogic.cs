/*
 * Runs the window that lists achievements and collects their rewards. OnShow subscribes to the
 * Achievement events, sorts the book into listAchievementInfo and sizes the scroll view, which
 * fills its cells through RefreshDItem. A tap on a row or on the collect-all button sends a
 * request; the reply arrives in OnActGetAwardResult, which lets the award icons fly, and changed
 * entries arrive in OnActUpdateResult. The tapped row is remembered between request and reply, and
 * delayTimeIndex spaces the flights of one reply.
 */
using BrixGame.Events;
using BrixGame.SDKFunctions;
using msg;
using Stage;

namespace BrixGame;

/// <summary>The book of achievements, which the scripts keep. Rewards are collected here, one by one or all at once.</summary>
[UILogicHandler("UI-ChengJiu")]
public sealed class AchievementUILogic : UILogicBase
{
    /// <summary>
    /// Sent in place of an entry's Sn to ask for every waiting reward.
    /// </summary>
    private const int AllThatWait = 0;
    private const float FlightPause = 0.2f, SecondsUntilBookIsNew = 2;

    /// <summary>Rewards start from within this share of the screen's height, also those of a row that is half out of sight.</summary>
    private const float StartingHeight = 0.83125f;

    private GameLabel? lbCompleteness, lbPoint;
    private GameButton? btnKeyGet, btnFBShare;
    private GameScrollView? gameScrollView;
    private Transform? childRoot;
    private List<AchievementInfo> listAchievementInfo = [];
    private AchievementItemUI? curClickAchievementItemUI;
    private int delayTimeIndex;

    /// <summary>Rewards that wait come first, then what is nearly reached, and last what is finished.</summary>
    public static int sortCompare(AchievementInfo a, AchievementInfo b)
    {
        // An entry without a record has a null state, which Rank puts behind all others.
        var (first, second) = (a.DInfo?.State, b.DInfo?.State);
        if (first != second)
            return Rank(first).CompareTo(Rank(second));

        // Within one state, a and b are swapped where the greater value comes first: higher
        // OpenLevel, then greater progress. Finished entries run from the earliest Time to the
        // latest. DInfo cannot be null there, as the state was read from it.
        return first switch
        {
            EAchievementState.UNRECEIVED => Nullable.Compare(b.ConfAchievement?.OpenLevel, a.ConfAchievement?.OpenLevel),
            EAchievementState.UNDERWAY => b.ProgressPCT.CompareTo(a.ProgressPCT),
            EAchievementState.FINISH => a.DInfo!.Time.CompareTo(b.DInfo!.Time),
            _ => 0,
        };

        static int Rank(EAchievementState? state) => state == EAchievementState.UNRECEIVED ? int.MinValue : (int?)state ?? int.MaxValue;
    }

    public override void OnInit()
    {
        base.OnInit();
        SetShadeID("Button");
        SetCloseBtnID("ChengJiu:Image:Top:HelpBtn");
        lbCompleteness = Make<GameLabel>("ChengJiu:Image:Centre:value");
        lbPoint = Make<GameLabel>("ChengJiu:Image:Centre:CJvalue ");
        btnKeyGet = Make<GameButton>("ChengJiu:Image:Substrate:UpgradeBtn");
        btnFBShare = Make<GameButton>("ChengJiu:Image:Substrate:FBshare");
        btnKeyGet?.AddClickCallBack(OnClickKeyGet);
        btnFBShare?.AddClickCallBack(OnActFBShare);
        childRoot = Make<GameUIComponent>("ChengJiu:Image:Substrate:Mask:VerticalLayoutGroup")?.Widget;
        gameScrollView = Make<GameScrollView>("ChengJiu:Image:Substrate:Mask");
        // Both callbacks must be in place before UpdateAllInfo asks the view for cells.
        gameScrollView?.SetCyclorectView(RefreshDItem);
        gameScrollView?.SetCreateCompoent(CreateAchievementItemUI);
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        // OnHide takes off the same three handlers. One that stayed would run twice after the next
        // showing.
        Achievement.OnActGetAwardResult += OnActGetAwardResult;
        Achievement.OnActUpdateResult += OnActUpdateResult;
        Achievement.OnActUpdateBunttonSwitch += OnActUpdateBunttonSwitch;
        curClickAchievementItemUI = null;
        UpdateAllInfo();
        OnActUpdateBunttonSwitch();
    }

    public override void OnHide()
    {
        base.OnHide();
        Achievement.OnActGetAwardResult -= OnActGetAwardResult;
        Achievement.OnActUpdateResult -= OnActUpdateResult;
        Achievement.OnActUpdateBunttonSwitch -= OnActUpdateBunttonSwitch;
        curClickAchievementItemUI = null;
    }

    public override void Dispose()
    {
        base.Dispose();
        TimerMod.RemoveTimeaction(UpdateKeyGet);
    }

    private void UpdateAllInfo()
    {
        UpdateUIValue();
        UpdateKeyGet();
        // Without a book, or with an empty one, the former list and its rows stay; only the totals
        // and the button have been renewed.
        if (Achievement.DictAchievement.SafeInvoke() is not { Count: > 0 } book)
            return;

        // Those that are equally far keep their order, whenever they came into the book.
        listAchievementInfo = [.. book.Values.OrderBy(static entry => entry.Sn).Order(Comparer<AchievementInfo>.Create(sortCompare))];
        gameScrollView?.LEnsureSize(listAchievementInfo.Count);
    }

    private void UpdateUIValue()
    {
        lbCompleteness?.Text = Achievement.CurCompletenessValue.SafeInvoke().OutOf(Achievement.TotalValue.SafeInvoke());
        lbPoint?.Text = Achievement.Point.SafeInvoke().Written();
    }

    private void UpdateKeyGet() => btnKeyGet?.SetGray(!Achievement.IsCanOneKeyGet.SafeInvoke());

    private void OnActUpdateBunttonSwitch()
    {
        // The two buttons take turns: exactly one of them is set visible.
        var shares = Achievement.IsShowFBShare.SafeInvoke();
        btnFBShare?.Visible = shares;
        btnKeyGet?.Visible = !shares;
    }

    private GameUIComponent CreateAchievementItemUI(SceneObject cell)
    {
        var row = gameScrollView!.Make<AchievementItemUI>(cell)!;
        ComParameter.Get(cell).parameter = row;
        return row;
    }

    /// <param name="number">Counted from 1.</param>
    private void RefreshDItem(GameUIComponent cell, int number)
    {
        // Number 1 reads index 0, and the last valid number equals Count. Anything outside that
        // range leaves the cell untouched.
        if (cell is not AchievementItemUI row || number < 1 || number > listAchievementInfo.Count)
            return;

        row.UpdateInfo(listAchievementInfo[number - 1]);
        // Assigned, not added, so a row that is filled many times still answers a tap once.
        row.OnActClickGet = OnActClickGet;
    }

    private AchievementItemUI? GetAchievementItemUIBySn(long sn)
    {
        // Looks only through cells that exist and are active, so an entry scrolled out of sight
        // yields null and callers pass over it. An inactive cell may still carry an old entry.
        foreach (var cell in childRoot!)
        {
            if (cell.SceneObject.ActiveSelf && BrixGuiExtensions.ToGameUIComponentEx<AchievementItemUI>(cell.SceneObject) is { } row && row.AchievementInfo?.Sn == sn)
                return row;
        }

        return null;
    }

    private void OnActUpdateResult(AchievementInfo info)
    {
        // Redraws the row in place. The list is sorted again only at the next OnShow, so the row
        // does not jump.
        GetAchievementItemUIBySn(info.Sn)?.UpdateInfo(info);

        // The totals come with the change, which follows the reply to a collection.
        UpdateUIValue();
    }

    private void OnActClickGet(AchievementItemUI row)
    {
        curClickAchievementItemUI = row;
        Achievement.SendAchievementGetAwardMsg.SafeInvoke((int)row.AchievementInfo!.Sn);
    }

    private void OnClickKeyGet(SceneObject clicked)
    {
        // With no tapped row, the reply goes through the loop over all rewards.
        curClickAchievementItemUI = null;
        Achievement.SendAchievementGetAwardMsg.SafeInvoke(AllThatWait);
    }

    private void OnActGetAwardResult(List<DAchievement>? rewards)
    {
        UpdateUIValue();
        // Set before the check for rewards, so the button is looked at again even after an empty
        // reply.
        TimerMod.SetTimeout(UpdateKeyGet, SecondsUntilBookIsNew, loop: false, canPause: false);
        if (rewards is not { Count: > 0 })
            return;

        // Each reply starts its own sequence, so its first icon leaves without a pause.
        delayTimeIndex = 0;

        // Until the reply has come, the tapped row may have been given to another entry.
        if (curClickAchievementItemUI is { } tapped && tapped.AchievementInfo?.Sn == rewards[0].Sn)
        {
            PlayAwardResultTween(tapped, rewards[0]);
            return;
        }

        foreach (var reward in rewards)
        {
            if (GetAchievementItemUIBySn(reward.Sn) is { } row)
                PlayAwardResultTween(row, reward);
        }
    }

    private void PlayAwardResultTween(AchievementItemUI row, DAchievement reward)
    {
        if (row.AchievementInfo is not { LastDInfo: { State: not EAchievementState.FINISH } before } info)
            return;

        // A layer that already waited is skipped when the entry spans layers. From layer 1 waiting
        // to a reward at layer 3, the icons of layers 2 and 3 fly; otherwise those of 1, 2 and 3
        // do.
        var wasCollected = info.IsLayerSpan && before.State == EAchievementState.UNRECEIVED;
        for (var layer = before.Layer + (wasCollected ? 1 : 0); layer <= reward.Layer; layer++)
        {
            foreach (var (slot, award) in (info.GetAwardInfoByLayer(layer) ?? []).Index())
            {
                if (row.GetAwardIconTransform(slot) is { } icon && award.ConfItem is { } item)
                    Fly(icon, new ItemFlyConfig(item, award.num));
            }
        }
    }

    private void Fly(Transform icon, ItemFlyConfig award)
    {
        var start = ScreenFlights.PlaceOf(this, icon.Position);
        // Half the screen's height in canvas units. A height of 1280 and a scale of 2 give 320, so
        // the start is held between 54 and 586.
        var middle = ((int)Screen.Size.Y >> 1) / UiKitUtils.GetCanvasScalerValue(CanvasScaler);
        start.Y = Math.Clamp(start.Y, middle * (1 - StartingHeight), middle * (1 + StartingHeight));
        // The index grows after use: flights start at 0, 0.2, 0.4 seconds and so on, across all
        // rows of the reply.
        ScreenFlights.Fly(start, award, delayTimeIndex++ * FlightPause);
    }

    private void OnActFBShare(SceneObject clicked)
    {
        var hasRoundPoints = FBShare.CheckIsOpenFBShareFun.SafeInvoke(FB_SHARE_TYPE.AchievementPoint, Achievement.Point.SafeInvoke());
        FBShare.Share.SafeInvoke(hasRoundPoints ? FB_SHARE_TYPE.AchievementPoint : FB_SHARE_TYPE.AchievementValue, clicked.Transform, this, null);
    }
}
