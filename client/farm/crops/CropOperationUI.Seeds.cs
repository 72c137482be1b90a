/*
 * Collects the seeds that the player's level opens and shows them on the tray one page at a time.
 * InitCropData fills the two seed lists once and PlayerLevelChange appends to them; both then
 * rebuild the page marks and the present page. The next button moves curPageIndex and refills the
 * tray, while SowingPageChange only moves the selected mark.
 */
using Stage;

namespace BrixGame;

/// <content>The seeds that the player may sow, and their pages.</content>
public partial class CropOperationUI
{
    /// <summary>
    /// Rounds up: 11 seeds at five a page give (11 + 4) / 5 = 3 pages, and no seeds give 0.
    /// </summary>
    private int GetTotalPage() => (mCacheItemList.Count + SeedsOnPage - 1) / SeedsOnPage;

    private void InitCropData()
    {
        curPageIndex = 0;
        AddSeeds(int.MinValue, Events.PlayerInfoEvent.GetPlayerLevel.SafeInvoke());
        LevelChangeRefreshPage();
    }

    private void PlayerLevelChange(int oldLevel, int level)
    {
        // The first level is the one with which the player comes.
        if (oldLevel == 0)
            return;

        // From level 3 to 5 this adds the seeds of levels 4 and 5 only, so those already listed do
        // not come twice.
        AddSeeds(oldLevel, level);
        LevelChangeRefreshPage();
    }

    private void LevelChangeRefreshPage()
    {
        InitPageMarks();
        AddCrops();
    }

    /// <summary>Adds the seeds of the levels above the first and up to the last.</summary>
    private void AddSeeds(int above, int upTo)
    {
        foreach (var botany in ConfBotany.array)
        {
            if (ConfItem.Get(botany.HarvesID) is not { Subclass: (int)ItemKind.Crop } item || item.openLevel <= above || item.openLevel > upTo)
                continue;

            // Both lists grow together, since AddCrops reads them with the same index.
            mCacheCanBotanyList.Add(botany);
            mCacheItemList.Add(item);
        }
    }

    private void InitPageMarks()
    {
        CropPageContainer.Visible = mCacheItemList.Count > SeedsOnPage;
        if (!CropPageContainer.Visible)
            return;

        CropPageContainer.EnsureSize<PageMark>(GetTotalPage());
        for (var i = 0; i < CropPageContainer.ChildCount; i++)
            CropPageContainer.GetChild<PageMark>(i)!.UpdateInfo(i);
        // Only a start: AddCrops, which follows, selects the mark of curPageIndex.
        SowingPageChange(0);
    }

    /// <summary>Fills the tray with the seeds of the present page.</summary>
    private void AddCrops()
    {
        var first = curPageIndex * SeedsOnPage;
        // The last page may be short: with 12 seeds, page index 2 starts at 10 and holds 2.
        var count = Math.Min(SeedsOnPage, mCacheItemList.Count - first);
        cropSowing.Clear();
        cropSowing.EnsureSize<CropSowing>(count);
        for (var i = 0; i < count; i++)
        {
            var seed = cropSowing.GetChild<CropSowing>(i)!;
            seed.UpdateInfo(sowingDragOperation);
            seed.SetDataInfo(mCacheCanBotanyList[first + i], mCacheItemList[first + i]);
            if (tempCompoent is not null)
                continue;

            // The copy for dragging is made once, from the first seed ever laid out; later pages
            // skip this.
            tempCompoent = seed;
            sowingDragOperation.CreateCopyCompoent(seed);
        }

        SowingPageChange(curPageIndex);
    }

    private void OnNextBtnClick(SceneObject go)
    {
        // Wraps from the last page to the first.
        curPageIndex = (curPageIndex + 1) % GetTotalPage();
        AddCrops();
    }

    private void SowingPageChange(int index)
    {
        if (CropPageContainer.Visible)
            SelectPageMark(CropPageContainer.GetChild<PageMark>(index));
    }

    private void SelectPageMark(PageMark? mark)
    {
        LastPagemark?.SetSelectFlag(false);
        mark?.SetSelectFlag(true);
        LastPagemark = mark;
    }
}
