/*
 * Runs the two trays from which seeds and the sickle are dragged. OnInit builds a drag operation
 * and a Tray for each, subscribes to the events, fills the trays and hides them. From then on
 * events drive the screen: show and hide requests go to the trays, interruptions and sowing
 * successes to the drag operations. What a drag meets is decided by the handlers from
 * Events.Sowing and Events.Reward that Listen attaches.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>The trays for work on the plots: seeds, five at a time, and the sickle. The player drags them over the farm.</summary>
/// <remarks>The screen stays open as long as the farm is shown; scripts show and hide its trays.</remarks>
[UILogicHandler("UI-ZhongZhi")]
public partial class CropOperationUI : UILogicBase
{
    private const string Template = "UI-ZhongZhi";
    private const int SeedsOnPage = 5;
    private const float PageWidth = 600;

    private static readonly Vector2 seedAboveFinger = new(0, -30);

    /// <summary>
    /// Runs parallel to mCacheItemList: the same index means the same seed, so neither may be
    /// sorted or trimmed alone.
    /// </summary>
    private readonly List<ConfBotany> mCacheCanBotanyList = [];
    private readonly List<ConfItem> mCacheItemList = [];

    /// <summary>
    /// These fields are set in OnInit; nothing here may use them earlier.
    /// </summary>
    private GameUIContainer cropSowing = null!, CropPageContainer = null!;
    private OperationBase sowingDragOperation = null!, harvestDragOperation = null!;
    private CropReward harvestDragItem = null!;
    private Tray sowingTray = null!, harvestTray = null!;
    private GameButton page_btn = null!;
    private PageMark? LastPagemark;
    /// <summary>
    /// The seed from which the copy for dragging was made; once it is set, no further copy is made.
    /// </summary>
    private CropSowing? tempCompoent;
    /// <summary>
    /// Counts from 0 and must stay below GetTotalPage while there are seeds, because AddCrops takes
    /// its first index from it.
    /// </summary>
    private int curPageIndex;

    public override void OnInit()
    {
        base.OnInit();
        sowingDragOperation = MakeOperation("BoZhong");
        sowingDragOperation.ScrollViewInit("BoZhong:Image:Mask", PageWidth);
        sowingDragOperation.StartOffset = seedAboveFinger;
        sowingDragOperation.ScrollViewPageChange += SowingPageChange;
        cropSowing = Make<GameUIContainer>("BoZhong:Image:Mask:HorizontalGroup")!;
        page_btn = Make<GameButton>("BoZhong:Image:NextBtn")!;
        CropPageContainer = Make<GameUIContainer>("BoZhong:Image:FanyeBtn:HorizontalGroup")!;

        harvestDragOperation = MakeOperation("ShouHuo");
        harvestDragItem = Make<CropReward>("ShouHuo:Image:Image")!;

        // The trays must exist before Listen, because the event handlers use them without a null
        // check.
        sowingTray = new Tray(sowingDragOperation);
        harvestTray = new Tray(harvestDragOperation);
        Listen();
        // Needs the containers and the sowing operation made above: it fills the first page and
        // hands the operation to each seed.
        InitCropData();
        InitRewardData();
        sowingDragOperation.Visible = false;
        harvestDragOperation.Visible = false;
    }

    /// <summary>
    /// Takes back what Listen has attached. A handler left in Events would go on calling a screen
    /// that is gone.
    /// </summary>
    public override void Dispose()
    {
        base.Dispose();
        Events.UI.ShowSowingPage -= ShowSowingPage;
        Events.UI.HideSowingPage -= HideSowingPage;
        Events.UI.InterruptHideSowingPage -= InterruptHideSowingPage;
        Events.UI.ShowRewardPage -= ShowRewardPage;
        Events.UI.HideRewardPage -= HideRewardPage;
        Events.UI.InterruptHideRewardPage -= InterruptHideRewardPage;
        Events.UI.SowingSuccessOnce -= SowingSuccessOnce;
        Events.PlayerInfoEvent.PlayerLevelChange -= PlayerLevelChange;
        Events.Depot.ItemCountChange -= ItemCountChange;
        // Disposed as a whole instead of with -=, because Events may hold other handlers by now
        // than those attached in Listen.
        sowingDragOperation.CheckDragEvent.Dispose();
        sowingDragOperation.StartDragEvent.Dispose();
        harvestDragOperation.CheckDragEvent.Dispose();
        page_btn.RemoveClickCallBack(OnNextBtnClick);
    }

    /// <summary>The seed that the tutorial points at: that of the place, or the last one before it that the player has.</summary>
    public override GameUIComponent? GetGuideUIItem(int sn)
    {
        // Without a visible seed there is nothing to point at.
        if (!cropSowing.Visible || cropSowing.ChildCount == 0)
            return null;

        // Stops the scaling of the seeds on the tray before one of them is chosen.
        for (var i = 0; i < cropSowing.ChildCount; i++)
            cropSowing.GetChild<CropSowing>(i)?.Picture?.GetComponent<TweenScale>()?.Enabled = false;

        var seed = cropSowing.GetChild<CropSowing>(sn);
        // Walks back to a seed in stock: from place 3 with counts 0 at 3, 0 at 2 and 4 at 1, it
        // ends at 1. It stops at place 0 even if that is empty, and at once when there is no such
        // seed. Places count within the page on the tray.
        while (sn >= 1 && seed is { HaveCount: <= 0 })
            seed = cropSowing.GetChild<CropSowing>(--sn);
        return seed?.Picture;
    }

    private void Listen()
    {
        Events.UI.ShowSowingPage += ShowSowingPage;
        Events.UI.HideSowingPage += HideSowingPage;
        Events.UI.InterruptHideSowingPage += InterruptHideSowingPage;
        Events.UI.ShowRewardPage += ShowRewardPage;
        Events.UI.HideRewardPage += HideRewardPage;
        Events.UI.InterruptHideRewardPage += InterruptHideRewardPage;
        Events.UI.SowingSuccessOnce += SowingSuccessOnce;
        Events.PlayerInfoEvent.PlayerLevelChange += PlayerLevelChange;
        Events.Depot.ItemCountChange += ItemCountChange;
        // The handlers of now: the scripts have bound theirs before the screen is opened.
        sowingDragOperation.CheckDragEvent += Events.Sowing.CheckSowingDrag;
        sowingDragOperation.StartDragEvent += Events.Sowing.SetSowingSeed;
        harvestDragOperation.CheckDragEvent += Events.Reward.CheckRewardDrag;
        page_btn.AddClickCallBack(OnNextBtnClick);
    }

    /// <summary>
    /// Makes the drag operation of one tray; for "ShouHuo" the root of its drag items is
    /// "ShouHuo:Image".
    /// </summary>
    private OperationBase MakeOperation(string id)
    {
        var operation = Make<OperationBase>(id)!;
        operation.DragItemRootStr = $"{id}:Image";
        operation.FakeOnInit();
        return operation;
    }

    private void ShowSowingPage(Vector3 point)
    {
        // Set at each showing, because a new level may have brought the seeds that make a second
        // page necessary.
        page_btn.Visible = mCacheItemList.Count > SeedsOnPage;
        // A tray that is already open has its counts kept up to date by ItemCountChange.
        if (!sowingTray.IsShown)
            CountSeeds();

        sowingTray.Show();
        // Comes after Show, since GetGuideUIItem answers null as long as the seeds are not
        // visible.
        if (Events.Guide.UIIsInGuide.SafeInvoke(Template))
            Events.Guide.UIOperate.SafeInvoke(this);
    }

    private void CountSeeds()
    {
        for (var i = 0; i < cropSowing.ChildCount; i++)
            cropSowing.GetChild<CropSowing>(i)?.UpdateDataInfo();
    }

    /// <summary>Seeds may come while the tray is open, from the merchant or from a harvest.</summary>
    private void ItemCountChange(List<int> items)
    {
        // A closed tray can wait: ShowSowingPage counts before it opens. Which items changed does
        // not matter, as the whole page is counted again.
        if (sowingTray.IsShown)
            CountSeeds();
    }

    private void HideSowingPage(bool animated) => sowingTray.Hide(animated);

    /// <summary>
    /// Ends the drag through the operation and, unlike HideSowingPage, does not call the tray.
    /// </summary>
    private void InterruptHideSowingPage() => sowingDragOperation.InterruptDragEnd();

    private void SowingSuccessOnce(object? param) => sowingDragOperation.UpdateOperOnce();

    private void ShowRewardPage(Vector3 point) => harvestTray.Show();

    private void HideRewardPage(bool animated) => harvestTray.Hide(animated);

    private void InterruptHideRewardPage() => harvestDragOperation.InterruptDragEnd();

    private void InitRewardData()
    {
        // There is just one sickle, so its copy is made here once, without the check that AddCrops
        // needs for seeds.
        harvestDragOperation.CreateCopyCompoent(harvestDragItem);
        harvestDragItem.UpdateInfo(harvestDragOperation);
    }
}
