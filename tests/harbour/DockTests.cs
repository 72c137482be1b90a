/*
 * Tests the dock with its cargo ship and three frigates by handing server messages to the handlers
 * and looking at the buildings afterwards. The constructor sets the ids of player and neighbour,
 * collects what is sent, registers a bare hull as an asset and starts the ship module. A test then
 * opens a dock with Open, delivers messages with Tell and lets frames pass. Player, send hook and
 * buildings are reached through static members, so Dispose has to clean up after every test.
 */
using System.Numerics;
using BrixGame;
using msg;
using Stage;
using Tests.FarmWorld;
using Utils;
using Events = BrixGame.Events;
using Functions = BrixGame.Functions;

namespace Tests.Harbour;

public sealed class DockTests : BuildingFixture
{
    private const long Me = 7, Neighbour = 8;
    /// <summary>
    /// The last bone on this path is the one whose X scale shows the progress of the loading.
    /// </summary>
    private const string Bar = "body01/body02/bone_huowu01/bone_jingdutiao_position/bone_jingdutiao_scale";

    private readonly ShipMod module = new();
    private readonly List<IMessageBase> sent = [];

    public DockTests()
    {
        (PlayerInfo.Instance.HumanId, PlayerInfo.Instance.NeighborId) = (Me, Neighbour);
        Functions.Net.Send += sent.Add;
        var hull = new SceneObject("0710-chuanbo", active: false);
        // Builds the path as a chain, each bone the child of the one before. Aggregate returns the
        // deepest bone, which is not needed, since the hull holds the chain.
        _ = Bar.Split('/').Aggregate(hull, static (parent, bone) => new SceneObject(bone, parent));
        Resources.Add(hull.Name, hull);
        module.Start();
    }

    /// <summary>
    /// Looked up anew on each use, so after a dock has been replaced this gives the present ship.
    /// </summary>
    private static ShipBuild Cargo => (ShipBuild)Building.FromIdGetBuilding(ShipBuildHouse.ShipBuildID)!;

    private static bool[] Planes => [.. Enumerable.Range(1, 3).Select(static slot => Frigate(slot).Aeroplane!.Visible)];

    public override void Dispose()
    {
        base.Dispose();
        module.Dispose();
        Functions.Net.Send.Dispose();
        PlayerInfo.Instance.Destroy();
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(9, -1)]
    [InlineData(1, 1)]
    public void News_that_comes_before_the_vessels_is_all_shown_whichever_loads_last(int delay, int step)
    {
        // Each call shifts the delay first. Starting from 9 with step -1 it gives 8, 7, 6, so
        // later requests finish sooner; from 1 with step 1 it gives 2, 3, 4; with 0 and 0 nothing
        // waits.
        Resources.Delay = () => Math.Max(0, delay += step);
        Tell(Stage(EShipStageState.YES, Guard(3)));
        Open();
        Tell(new SCShipGuardInfoUpdate { Type = ESyncType.MOD, GuardList = [Guard(1)] });
        Events.Ship.OnActUpdateShipFinishProgress.SafeInvoke(1);
        Frames(60);

        Assert.True(Cargo.Visible);
        // Slot 3 comes from the stage and slot 1 from the later update, so both messages must have
        // been kept until the vessels were there.
        Assert.Equal([true, false, true], Planes);
        // 0.6 is the full bar. The stage's 3 of 4 alone would give 0.45, so this also proves that
        // the progress event was counted.
        Assert.Equal(0.6f, Cargo.DisplayObj!.Child(Bar)!.Transform.LocalScale.X, 3);
        Assert.Equal((true, false), (IsShown("e_chuanbo_xiuxian_01"), IsShown("e_chuanbo_fly01")));
    }

    /// <summary>
    /// The player's own ship that is GOING stays hidden until its countdown has ended, while a
    /// neighbour's sails without that. COMEING sails, and NO leaves the vessels hidden.
    /// </summary>
    [Theory]
    [InlineData(EShipStageState.GOING, false, true, false)]
    [InlineData(EShipStageState.GOING, true, true, true)]
    [InlineData(EShipStageState.GOING, false, false, true)]
    [InlineData(EShipStageState.COMEING, false, true, true)]
    [InlineData(EShipStageState.NO, true, true, false)]
    public void A_stage_that_waited_for_the_vessels_sets_them_sailing_or_leaves_them_hidden(EShipStageState state, bool isTimeUp, bool isOwn, bool sails)
    {
        Resources.Delay = static () => 3;
        Open(isOwn);
        Tell(new SCShipGuardInfoQuery { HumanID = isOwn ? Me : Neighbour, State = state, IsCountDownEnd = isTimeUp });
        Frames(20);

        Assert.Equal((sails, sails, sails), (Cargo.Visible, Frigate(2).Visible, IsShown("e_chuanbo_fly01")));
    }

    [Theory]
    [InlineData(SHIPING_TYPE.GO_AWAY)]
    [InlineData(SHIPING_TYPE.GO_BACK)]
    public void A_voyage_takes_the_time_of_its_table_and_ends_where_that_says(SHIPING_TYPE way)
    {
        Open();
        Tell(Stage(EShipStageState.YES));
        Frames();
        var (row, start) = (Cargo.ConfShipPath!, Time.Now);
        Cargo.PlayShipPathAn(way);
        // The limit of 60 seconds ends the loop if the effect never goes away; the check of the
        // duration then fails instead of the test hanging.
        while (IsShown("e_chuanbo_fly01") && Time.Now < start + 60)
            Frames();

        var (seconds, path) = way == SHIPING_TYPE.GO_AWAY ? (row.goAwayTime, row.goAwayPath) : (row.goBackTime, row.goBackPath);
        // The end is noticed only between frames, so the measured time may be off by one frame.
        Assert.Equal(seconds, Time.Now - start, Time.Delta * 1.01);
        // A path is a flat list of x, y, z, so its last three numbers are the end point.
        Assert.True(Vector3.Distance(new Vector3(path.AsSpan(^3)), Cargo.DisplayObj!.Transform.Position) < 0.01f);
    }

    [Fact]
    public void Every_vessel_comes_home_to_its_own_berth_and_stays_when_told_so_early()
    {
        Open();
        Tell(Stage(EShipStageState.COMEING));
        Frames(30);
        // Arrives while the voyage home has had just 30 frames, and must still leave each vessel
        // at the end of its own path.
        Tell(Stage(EShipStageState.YES));
        Frames(30);

        foreach (var vessel in new[] { Cargo, Frigate(1), Frigate(2), Frigate(3) })
        {
            var place = vessel.DisplayObj!.Transform.Position;
            Assert.True(Vector3.Distance(new Vector3(vessel.ConfShipPath!.goBackPath.AsSpan(^3)), place) < 0.02f, $"{place}");
        }
    }

    [Theory]
    [InlineData("20,58,19", 20, 58)]
    [InlineData("20,far,19,60,20,65,22,60", 20, 0)]
    [InlineData("", 0, 0)]
    public void Berths_that_are_written_wrongly_count_as_0_and_are_logged_once(string berths, int x, int y)
    {
        // The row belongs to a shared table, so the value is changed by reflection and put back in
        // the finally block, even when opening the dock throws.
        var (row, value) = (ConfParam.Get("SHIPPING_LOCATION")!, typeof(ConfParam).GetField(nameof(ConfParam.value))!);
        var right = row.value;
        value.SetValue(row, berths);
        try
        {
            Open();
            Building.ClearAllBuilding();
            // The second opening reads the same bad value again, which is what lets the last
            // assertion prove that it is logged once.
            Open();
            Tell(Stage(EShipStageState.YES));
        }
        finally
        {
            value.SetValue(row, right);
        }

        Assert.Equal((true, x, y), (Cargo.Visible, (int)Cargo.ServerPos.X, (int)Cargo.ServerPos.Y));
        Assert.Equal(0.6f * 3 / 4, Cargo.DisplayObj!.Child(Bar)!.Transform.LocalScale.X, 3);
        Assert.Single(Problems, static line => line.Contains("SHIPPING_LOCATION"));
    }

    [Fact]
    public void An_old_dock_that_goes_leaves_the_new_one_listening()
    {
        var old = Open();
        old.destroyShip();
        Open(id: 2);
        // The order matters: the old dock is disposed after the new one has opened, and must not
        // take the new one's handlers with it.
        old.Dispose();
        Tell(Stage(EShipStageState.YES));

        Assert.True(Cargo.Visible);
    }

    [Fact]
    public void A_stage_that_came_in_one_frame_with_a_new_farm_reaches_the_new_dock()
    {
        Open();
        // No frame passes between this message and the second Open, so the new dock has to receive
        // a stage that was told while the old one stood.
        Tell(Stage(EShipStageState.YES));
        Building.ClearAllBuilding();
        Open();

        Assert.True(Cargo.Visible);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_visitor_stands_guard_only_when_the_server_agrees(bool agrees)
    {
        Open(isOwn: false);
        Tell(new SCShipGuardInfoQuery { HumanID = Neighbour, HumanInfoList = [new DShipGuardInfo { GuardIdx = 2, State = DShipGuardState.CAN_GUARD }] });
        // Slot 1 was not offered for guarding, so this click must send nothing; the single message
        // expected below comes from slot 2.
        Frigate(1).ClickBuilding();
        Frigate(2).ClickBuilding();
        Tell(new SCShipGuard { GuardIdx = 2, Result = agrees });

        Assert.True(Assert.Single(sent) is CSShipGuard { BeGuardID: Neighbour, GuardIdx: 2, VisitWay: 2 });
        Assert.Equal([false, agrees, false], Planes);
        Assert.Equal(!agrees, Frigate(2).IsEnabledCollision);
    }

    [Fact]
    public void A_guard_is_thanked_once()
    {
        Open();
        Tell(Stage(EShipStageState.YES, Guard(1)));
        Frigate(1).ClickBuilding();
        Tell(new SCShipGuardHelp { GuardIdx = 1, Result = true });
        // Carries just the slot and a nation, with the other fields at their defaults. The frigate
        // must still count as guarded, and the second click must send no more thanks.
        Tell(new SCShipGuardInfoUpdate { Type = ESyncType.MOD, GuardList = [new DShipGuardInfo { GuardIdx = 1, Nation = 2 }] });
        Frigate(1).ClickBuilding();

        Assert.True(Assert.Single(sent) is CSShipGuardHelp { GuardIdx: 1 });
        Assert.True(Frigate(1).IsHaveGuard);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(5)]
    [InlineData(8)]
    [InlineData(80)]
    public void A_visit_that_ends_at_any_moment_leaves_nothing_behind(int frames)
    {
        // Taken before anything opens, as the level to which the count must return.
        var before = Resources.InUse;
        Resources.Delay = static () => 3;
        var dock = Open(isOwn: false);
        Tell(new SCShipGuardInfoQuery { HumanID = Neighbour, State = EShipStageState.YES });
        Tell(new SCShipHelpUpdate { Shiphelp = true });
        Frames(frames);
        // Proves that the shorter visits end before the help is shown and the one of 80 frames
        // after it.
        Assert.Equal(frames == 80, dock.isShowShipHelp);
        var carrier = dock.DisplayObj;
        Building.ClearAllBuilding();
        Frames(10);

        Assert.Empty(TimerMod.Functions);
        Assert.Equal(before, Resources.InUse - Resources.InUseOf("buildingTip"));
        // A carrier that had not loaded yet is null and counts as 1, the same number that is
        // expected of a loaded one.
        Assert.Equal(1, carrier?.Transform.ChildCount ?? 1);
    }

    private static ShipBuildHouse Open(bool isOwn = true, long id = 1)
    {
        var dock = new ShipBuildHouse(ConfBuildingBasics.Get(Dock)!, isOwn) { ObjectId = id };
        dock.SetPosition(19, 54);
        dock.OnLoad();
        return dock;
    }

    /// <summary>
    /// Slots count from 1 while the ids start at the base id, so slot 1 has the base id itself.
    /// </summary>
    private static ShipFrigateBuild Frigate(int slot) => (ShipFrigateBuild)Building.FromIdGetBuilding(ShipFrigateBuild.ShipFrigateBuildID + slot - 1)!;

    /// <summary>
    /// Compares only the beginning of the name, so an instance whose name has something appended is
    /// found too.
    /// </summary>
    private static bool IsShown(string effect) =>
        Cargo.DisplayObj!.GetAllInChildren<UIEffectScale>().Exists(shown => shown.SceneObject.Name.StartsWith(effect, StringComparison.Ordinal));

    private static DShipGuardInfo Guard(int slot) => new() { GuardIdx = slot, HumanId = 20 + slot, HumanName = "Sam", State = DShipGuardState.EFFECT_GUARD };

    /// <summary>
    /// Speaks of the player's own harbour with 3 of 4 loaded. Tests of a neighbour's harbour write
    /// their own query.
    /// </summary>
    private static SCShipGuardInfoQuery Stage(EShipStageState state, params List<DShipGuardInfo> guards) =>
        new() { HumanID = Me, State = state, HumanInfoList = guards, Finish = 3, Total = 4 };

    private static void Tell(IMessageBase message) => MsgHandler.Call((int)message.MessageID, message);
}
