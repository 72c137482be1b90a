/*
 * Checks what the level-up screen lists as unlocked, and how a single row of it shows a building.
 * Both tests open the screen with a level as its parameter and compare the rows with the
 * configuration tables. The first opens it twice, so that rows left from the earlier level would
 * show.
 */
using BrixGame;
using Stage;

namespace Tests.Pages;

[Collection("stage")]
public sealed class LevelUpTests : PagesFixture
{
    private const string Template = "UI-LevelUp", File = "../ui-main/" + Template, Rows = "LevelBG/Image/Unlock/Mask/GridLayoutGroup";

    [Fact]
    public void A_second_level_right_behind_the_first_shows_only_what_it_brings_itself()
    {
        Open(File, 5);
        Screens.HideFrame(Template);

        var rows = Open(File, 6).Child(Rows)!.GetAllInChildren<LazyLoadImage>();

        // What level 6 brings stands in the entry of the level just left, 5: its buildings first,
        // then its items.
        var left = ConfLevel.Get(5)!;
        string[] brought = [.. left.BuildingId.Select(static sn => ConfBuildingBasics.Get(sn)!.Icon), .. left.UIShowItemId.Select(static sn => ConfItem.Get(sn)!.Icon)];
        Assert.Equal(brought, rows.Select(static icon => icon.SpriteName));
    }

    [Fact]
    public void A_building_is_either_new_or_tells_how_many_more_may_be_built()
    {
        var (cell, building) = (Open(File, 5).Child(Rows + "/Template")!, ConfBuildingBasics.array[0]);
        cell.SetActive(true);
        var row = GameUIComponent.Make<UnLockRewardItem>(cell, null, null)!;

        // A count of 3 is written as "+3"; a count of 0 marks the building as new and hides the
        // text.
        row.UpdateInfo(building.sn, 3);
        Assert.Equal((false, true, "+3"), (IsShown("New"), IsShown("Text"), cell.Child("Image/Text")!.Get<Text>()!.Content));

        row.UpdateInfo(building.sn, 0);
        Assert.Equal((true, false, 3), (IsShown("New"), IsShown("Text"), row.Count));
        Assert.Equal(building.Icon, cell.Child("Image/zhongzhiwu")!.Get<LazyLoadImage>()!.SpriteName);

        bool IsShown(string part) => cell.Child("Image/" + part)!.ActiveSelf;
    }
}
