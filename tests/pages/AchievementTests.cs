/*
 * Checks the order, the change tracking and the recycled list rows of achievements, using entries
 * built from the game's own configuration table. Entry makes each of them by assigning a DInfo,
 * the same setter through which later changes are merged. The list test hands its entries to the
 * page through a shared event and then scrolls through them. The tests touch static game state,
 * and the common collection keeps them from running beside others of the stage.
 */
using BrixGame;
using msg;
using Stage;
using static msg.EAchievementState;
using Events = BrixGame.Events;

namespace Tests.Pages;

[Collection("stage")]
public sealed class AchievementTests : PagesFixture
{
    [Fact]
    public void Waiting_rewards_come_first_then_what_is_nearly_reached_then_what_is_finished()
    {
        // The opening level separates the two entries that wait for collection: the one with the
        // higher level is expected first.
        var (early, late) = (ConfAchievementTerms.array.MinBy(static terms => terms.OpenLevel)!, ConfAchievementTerms.array.MaxBy(static terms => terms.OpenLevel)!);
        List<AchievementInfo> inOrder =
        [
            Entry(late.sn, UNRECEIVED), Entry(early.sn, UNRECEIVED),
            Entry(early.sn, UNDERWAY, progress: 9), Entry(early.sn, UNDERWAY, progress: 2),
            Entry(early.sn, FINISH, time: 1000), Entry(early.sn, FINISH, time: 2000),
        ];

        // Order is stable, so starting from the reverse makes the test strict: a pair the comparer
        // calls equal would stay reversed and fail.
        Assert.Equal(inOrder, inOrder.AsEnumerable().Reverse().Order(Comparer<AchievementInfo>.Create(AchievementUILogic.sortCompare)));
    }

    [Fact]
    public void A_change_keeps_what_it_does_not_carry_and_a_layer_is_announced_once()
    {
        // The time is in milliseconds; 86,400,000 of them are one day, hence the date 1970-01-02
        // below.
        var entry = Entry(ConfAchievementTerms.array[0].sn, UNDERWAY, progress: 7, time: 86_400_000);

        // Only the state is given. Progress 7, layer 1 and the time must survive from the first
        // assignment, while LastDInfo keeps the state from before.
        entry.DInfo = new DAchievement { State = UNRECEIVED };
        Assert.Equal((7, 1, "1970-01-02", UNDERWAY, true), (entry.DInfo!.Progress, entry.DInfo.Layer, entry.Time, entry.LastDInfo.State, entry.IsCanShowTips));

        // Progress alone takes the announcement back; the step to layer 2 below raises it again.
        entry.DInfo = new DAchievement { Progress = 8 };
        Assert.False(entry.IsCanShowTips);
        entry.DInfo = new DAchievement { Layer = 2 };
        Assert.True(entry.IsCanShowTips && entry.IsLayerSpan);
    }

    [Fact]
    public void Rows_that_are_used_again_show_their_own_entry_and_no_awards_of_the_last()
    {
        // Every other one stands at a layer that has no awards.
        var book = ConfAchievementTerms.array
            .Select(static (terms, i) => Entry(terms.sn, UNDERWAY, progress: i, layer: i % 2 == 0 ? 1 : 4))
            .ToDictionary(static entry => entry.Sn);
        // The page gets its entries from this function while it opens. It is taken away straight
        // after, so that it does not reach into other tests.
        Events.Achievement.DictAchievement = new Func<Dictionary<long, AchievementInfo>?>(() => book);
        var list = Open("achievements/UI-ChengJiu").Child("ChengJiu/Image/Substrate/Mask/VerticalLayoutGroup")!;
        Events.Achievement.DictAchievement.Dispose();
        var seen = new HashSet<long>();

        for (var step = 0; step < 60; step++)
        {
            foreach (var cell in list.GetAllInChildren<ComParameter>())
            {
                // Each cell is compared with the entry it claims to show now, so a picture, text
                // or award left from its previous entry is caught.
                var (row, entry) = (cell.SceneObject.Child("Image/TextRoot")!, ((AchievementItemUI)cell.parameter!).AchievementInfo!);
                Assert.Equal(entry.ConfAchievement!.Icon, row.Child("Left/ImaValue")!.Get<LazyLoadImage>()!.SpriteName);
                Assert.Equal($"{entry.DInfo!.Progress}/{entry.TargetValue}", row.Child("Centre/ScheduleBottom/Scheduletop/Value")!.Get<Text>()!.Content);
                Assert.Equal(entry.DInfo.Layer == 1, row.Child("Right/Award/AwardIm1")!.ActiveSelf);
                seen.Add(entry.Sn);
            }

            // Sixty steps of 90 units move the list by 5400 in all, and the frames after each step
            // let the rows be filled anew.
            list.Rect!.AnchoredPosition += new System.Numerics.Vector2(0, 90);
            Frames();
        }

        // All entries came by, yet at most nine cells exist, hidden ones included: the rows really
        // were reused.
        Assert.Equal(book.Count, seen.Count);
        Assert.InRange(list.GetAllInChildren<ComParameter>(includeInactive: true).Count, 1, 9);
    }

    private static AchievementInfo Entry(int sn, EAchievementState state, int progress = 0, long time = 0, int layer = 1) =>
        new() { DInfo = new DAchievement { Sn = sn, State = state, Progress = progress, Time = time, Layer = layer } };
}
