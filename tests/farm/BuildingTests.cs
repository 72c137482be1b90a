/*
 * Checks how buildings are picked, dragged, loaded, broken, repaired and removed on the farm of
 * BuildingFixture. Place takes cells in the grid and starts loading; a long tap lifts a building,
 * SelectBuilding moves it and the end of the drag either drops it or sends it back. Several tests
 * set Resources.Delay to let a building go or be dropped before its object arrives. Leaks are
 * found by comparing the counts of live objects and used assets before and after.
 */
using System.Numerics;
using BrixEngine;
using BrixGame;
using msg;
using Plotmere;
using Stage;
using Events = BrixGame.Events;
using Functions = BrixGame.Functions;

namespace Tests.FarmWorld;

[Collection("stage")]
public sealed class BuildingTests : BuildingFixture
{
    [Fact]
    public void A_click_on_a_crowded_farm_picks_the_building_in_front()
    {
        // The fixed seed gives the same farm and the same clicks in each run, so a failure can be
        // repeated.
        var random = new Random(500);
        int[] kinds = [Farmhouse, Granary, Depot, Pond, 3001, 3003, 2001, 1201];
        for (var i = 0; i < 4000; i++)
        {
            var conf = ConfBuildingBasics.Get(kinds[random.Next(kinds.Length)])!;
            // The last argument of PosCanBuild packs the footprint as width times ten plus height:
            // 22 stands for 2 by 2 cells. Most of the 4000 tries hit taken cells and are skipped,
            // which is what fills the farm.
            var (x, y) = (random.Next(11, 20), random.Next(10, 55));
            if (Grid.PosCanBuild(x, y, conf.Width * 10 + conf.Heigh))
                Place(conf.sn, x, y);
        }

        var picker = new ScenePicker { PickableLayers = 1 << LayerDef.SpriteBuild | 1 << LayerDef.ModelBuild, PriorityLayer = [LayerDef.SpriteBuild, LayerDef.ModelBuild] };
        picker.Add(Map);
        Frames(2);
        var hits = 0;
        for (var i = 0; i < 500; i++)
        {
            var click = new TouchGesture { Position = new Vector2(random.NextSingle(), random.NextSingle()) * Screen.Size };
            var point = Map.ScreenToWorld(new Vector3(click.Position, 10));
            // The expected answer is worked out without the picker: of the pictures that cover the
            // point, the one with the smallest Z lies nearest to the camera and wins. If none
            // does, the picker must find no building either.
            var front = Building.buildDic.Values.Where(building => Covers(building, point)).MinBy(static building => building.Position.Z);

            picker.Pick(click);
            Assert.Equal(front, Building.GetBuildingByObject(click.PickedObject));
            hits += front is null ? 0 : 1;
        }

        // Guards against an empty test: were nearly all clicks to miss, the comparison of null
        // with null would pass without proving anything.
        Assert.InRange(hits, 300, 500);
    }

    [Fact]
    public void A_dragged_building_snaps_and_tells_where_it_may_stand()
    {
        var granary = Place(Granary, 15, 28);
        Place(Farmhouse, 18, 28);
        var start = granary.Position;
        var dropped = new List<(long, int, int)>();
        Events.Building.BuildingDrag += (id, x, y) => dropped.Add((id, x, y));

        granary.LongTapBuilding();
        // Lifting has freed the building's own cells, so it does not stand in its own way while it
        // is dragged.
        Assert.True(Grid.PosCanBuild(15, 28, 22));
        SelectBuilding.LongTapDrag(new Vector3(-0.1f, 0, 0));
        // A drag of a tenth of a unit is too short to reach another cell, so the building snaps
        // back to its start. Only its depth changes, to -15 while it is lifted.
        Assert.Equal(start with { Z = -15 }, granary.Position);

        // Onto the farmhouse, where the finger lets go.
        SelectBuilding.LongTapDrag(new Vector3(-4, 0, 0));
        Assert.Equal(new Color(1, 0, 0), granary.SpriteRenderer!.Color);
        // Dropped on taken cells, the building returns to its start, loses the red tint and takes
        // its cells again. No drag event goes out, so nobody hears of a move that did not happen.
        SelectBuilding.OnLongTapDragEnd();
        Assert.Equal(start, granary.Position);
        Assert.Equal(Color.White, granary.SpriteRenderer.Color);
        Assert.False(Grid.PosCanBuild(15, 28, 11));
        Assert.Empty(dropped);

        // Down to free cells.
        granary.LongTapBuilding();
        // The drag is subtracted from the position, so 3.2 moves the building down. At 0.32 units
        // a row that is ten rows, from 28 to 38.
        SelectBuilding.LongTapDrag(new Vector3(0, 3.2f, 0));
        Assert.Equal(Color.White, granary.SpriteRenderer.Color);
        SelectBuilding.OnLongTapDragEnd();
        Assert.Equal([(granary.ObjectId, 15, 38)], dropped);
    }

    /// <summary>
    /// The rows fit a canvas of 720 by 1280 with a band 100 wide along its edges, where the speed
    /// is 1 minus the distance divided by 100. At x 670 the edge is 50 away, giving 0.5; at y 20 it
    /// is 0.8 downwards. The centre lies outside the bands and asks the view to stop.
    /// </summary>
    [Theory]
    [InlineData(670, 640, 0.5f, 0)]
    [InlineData(10, 20, -0.9f, 0.8f)]
    [InlineData(360, 1255, 0, -0.75f)]
    [InlineData(360, 640, 0, 0)]
    public void Near_the_edge_the_view_follows(float x, float y, float right, float down)
    {
        var way = Vector2.Zero;
        var isStopped = false;
        Events.Game.MoveUniformSpeed += direction => way = direction;
        Events.Game.StopMoveUniformSpeed += () => isStopped = true;

        // The rows are in canvas units; the scaler value turns them into screen pixels before the
        // camera maps them to the world.
        var point = Map.ScreenToWorld(new Vector3(x, y, 20) * new Vector3(UiKitUtils.CanvasScalerValue, UiKitUtils.CanvasScalerValue, 1));
        Assert.Equal(right != 0 || down != 0, Place(Granary, 15, 28).CheckBuildISInSceneBorder(point));
        Assert.Equal(right == 0 && down == 0, isStopped);
        Assert.True(Vector2.Distance(new Vector2(right, down), way) < 0.001f, $"{way}");
    }

    [Fact]
    public void A_building_that_cannot_be_moved_says_so()
    {
        var tips = 0;
        Events.UITips.ShowTextTipsinCenter += _ => tips++;
        var house = Place(Farmhouse, 15, 28);
        house.LongTapBuilding();
        Assert.Equal((1, false), (tips, SelectBuilding.IsLongTaping));
        Assert.NotEqual(StandardMaterials.Sprite.Shader.Name, house.SpriteRenderer!.SharedMaterial!.Name);
        // The changed material is only a short signal and must be gone within ten frames.
        Frames(10);
        Assert.Equal("Sprites/Default", house.SpriteRenderer.SharedMaterial!.Name);

        Place(Granary, 20, 28, isSelf: false).LongTapBuilding();
        Assert.False(SelectBuilding.IsLongTaping);
    }

    [Fact]
    public void A_hundred_changes_of_farm_leave_nothing_behind()
    {
        var delay = 0;
        Resources.Delay = () => delay++ % 3;
        // The first rounds fill the caches, so that objects kept for reuse are not taken for
        // leaks. After that the counts may not grow at all.
        ChangeFarms(4);
        var (objects, assets) = (SceneObject.LiveCount, Resources.InUse);

        ChangeFarms(100);
        Assert.Equal((objects, assets), (SceneObject.LiveCount, Resources.InUse));
        Assert.Empty(Building.buildDic);
    }

    [Fact]
    public void A_building_that_goes_while_it_loads_leaves_no_ghost()
    {
        Place(Depot, 15, 20);
        Resources.Delay = static () => 3;
        var (granary, ship) = (Place(Granary, 15, 28), Place(Ship, 15, 48));
        // Counted while both loads are still under way. Objects that arrive for a building already
        // disposed must be given back, so five frames later, past the delay of three, the number
        // is the same.
        var assets = Resources.InUse;
        granary.Dispose();
        ship.Dispose();
        Frames(5);

        Assert.Equal(assets, Resources.InUse);
        Assert.Null(granary.DisplayObj);
        Assert.Null(ship.DisplayObj);
    }

    [Fact]
    public void A_building_that_goes_while_it_is_dragged_takes_its_marks_along()
    {
        var granary = Place(Granary, 15, 28);
        granary.LongTapBuilding();
        var marks = SceneObject.Find("SelectPlant");
        Assert.Equal(granary.DisplayObj, marks!.Parent);

        // The marks hang below the building's object. They have to be detached and hidden before
        // that object is reused, and the selection must forget the building too.
        granary.Dispose();
        Assert.False(marks.ActiveInHierarchy);
        Assert.Null(marks.Parent);
        Assert.False(SelectBuilding.IsLockBuilding(granary));
        Assert.False(SelectBuilding.IsLongTaping);

        // The next building gets the same object as if it were new.
        var depot = Place(Depot, 15, 28);
        Assert.Equal((Color.White, "Sprites/Default"), (depot.SpriteRenderer!.Color, depot.SpriteRenderer.SharedMaterial!.Name));
    }

    [Fact]
    public void A_building_that_breaks_shows_it_on_the_same_object()
    {
        var dock = Place(Dock, 15, 28);
        // Both counts are taken before the change, so a second object, or an old picture that is
        // not given back, would show.
        var (shown, objects, assets) = (dock.DisplayObj, SceneObject.LiveCount, Resources.InUse);
        dock.SetInvalidBuild();
        dock.OnLoad();

        Assert.Equal("building-dock-broken.png", dock.SpriteRenderer!.Sprite!.Name);
        Assert.Equal((shown, objects, assets), (dock.DisplayObj, SceneObject.LiveCount, Resources.InUse));
    }

    [Fact]
    public void A_broken_building_asks_for_its_repair_and_those_of_the_league_for_each_other()
    {
        var repaired = new List<long>();
        Functions.Net.Send = new Action<IMessageBase>(request => repaired.Add(((CSBuildingRepair)request).Id));
        var (dock, hall, gate, book) = (Place(Dock, 15, 20), Place(LeagueHall, 15, 28), Place(LeagueGate, 15, 40), Place(LeagueBook, 18, 40));
        foreach (var building in new[] { dock, hall, book })
            building.SetInvalidBuild();

        AddContent("ui-commonoper/UI-Alert.template");
        dock.ClickBuilding();
        // No handler answers for the player's level yet, so the click opens nothing. With level 20
        // the same click brings up the question, and the request is sent only after the button is
        // tapped.
        Assert.Null(Screens.GetFrame("UI-Alert"));
        Events.PlayerInfoEvent.GetPlayerLevel = new Func<int>(static () => 20);
        dock.ClickBuilding();
        Frames(30);
        Tap(Screens.GetFrame("UI-Alert")!.SceneObject!.Child("Window/Alert1/Button-QueRen")!);
        Assert.Equal([dock.ObjectId], repaired);
        // Repairing the hall also sends a request for the broken book, but none for the gate,
        // which was never broken.
        hall.RepairBuilding();
        Assert.Equal([dock.ObjectId, hall.ObjectId, book.ObjectId], repaired);
        Assert.DoesNotContain(gate.ObjectId, repaired);
        Functions.Net.Send.Dispose();
    }

    [Fact]
    public void A_building_that_was_dropped_before_it_came_stands_in_its_place()
    {
        Place(Depot, 15, 20);
        Resources.Delay = static () => 3;
        var granary = Place(Granary, 15, 28);
        var place = granary.Position;
        granary.LongTapBuilding();
        // Dropped while its object is still loading: when the object comes, it must stand at the
        // building's place without any marks of a drag.
        SelectBuilding.OnLongTapDragEnd();
        Frames(5);

        Assert.Equal(place, granary.DisplayObj!.Transform.Position);
        Assert.Null(SceneObject.Find("SelectPlant"));
    }

    [Fact]
    public void A_model_that_takes_the_place_of_another_looks_the_same()
    {
        var ship = Place(Ship, 15, 48);
        // Other than a plain model of the fixture, this template has a renderer, so that the tint
        // can be read.
        Resources.Add(ship.ResName, Template.Parse("""{ "SpriteRenderer": {} }""", ship.ResName));
        ship.OnLoad();
        var first = ship.GetComponent<SpriteRenderer>()!;
        ship.CannotBuildEffect();
        // Loading again while the building is red swaps its model. The old one must be white again
        // before someone else uses it, and the new one must take over the red.
        ship.OnLoad();
        Assert.Equal((Color.White, new Color(1, 0, 0)), (first.Color, ship.GetComponent<SpriteRenderer>()!.Color));
    }

    [Fact]
    public void A_building_is_mirrored_as_often_as_it_is_asked()
    {
        var pond = Place(Pond, 15, 28);
        pond.RefreshDir(true);
        // The direction is set and not toggled: a second call with true leaves the X scale at -1
        // instead of turning it back to 1.
        pond.RefreshDir(true);
        Assert.Equal((true, -1f), (pond.Rotate, pond.Scale.X));
        pond.RefreshDir(false);
        Assert.Equal((false, 1f), (pond.Rotate, pond.Scale.X));
    }

    [Fact]
    public void A_ship_of_one_farm_does_not_take_that_of_the_next_away()
    {
        var mine = Place(Ship, 15, 48);
        mine.ObjectId = -990;
        var other = Place(Ship, 15, 58, isSelf: false);
        // Both ships now carry the id -990 and the later one owns the entry. Disposing the first
        // may remove the entry only if it still points to itself.
        other.ObjectId = -990;
        mine.Dispose();
        Assert.Equal(other, Building.FromIdGetBuilding(-990));
    }

    [Fact]
    public void Every_cell_below_a_lifted_building_is_marked()
    {
        Place(Dock, 15, 28).LongTapBuildingSetData();
        var marks = SceneObject.Find("SelectPlant")!.GetAllInChildren<SpriteRenderer>();
        // The dock covers 4 by 2 cells. Both sides are rounded and sorted, so neither the order of
        // the marks nor tiny float errors matter, while a missing or doubled mark still fails.
        var cells = Grid.GetBuildingPosData(15, 28, 4, 2).Select(static cell => Grid.TiledPos2WorldPos(cell.X, cell.Y, 1, 1));
        Assert.Equal(cells.Select(Round).Order(), marks.Select(static mark => Round(mark.Transform.Position)).Order());
        SelectBuilding.OnLongTapDragEnd();

        static (double, double) Round(Vector3 point) => (Math.Round(point.X, 2), Math.Round(point.Y, 2));
    }

    [Fact]
    public void A_drag_is_the_chosen_buildings_only_on_its_picture_or_its_cells()
    {
        var (granary, farmhouse) = (Place(Granary, 15, 28), Place(Farmhouse, 18, 28));
        Frames(2);
        Assert.Equal([false, false, false, false], Hits());

        // Before this call nothing is chosen, so all four checks are false. Afterwards the
        // granary's object and the cell (16, 28) in its footprint count, but not the farmhouse or
        // its cell (18, 28).
        SelectBuilding.LockSelectBuilding(granary);

        Assert.Equal([true, false, true, false], Hits());

        bool[] Hits() =>
        [
            SelectBuilding.CheckDragSceneObjectIsSelect(granary.DisplayObj),
            SelectBuilding.CheckDragSceneObjectIsSelect(farmhouse.DisplayObj),
            SelectBuilding.CheckDragSceneObjectIsSelect(new Vector3(16, 28, 0)),
            SelectBuilding.CheckDragSceneObjectIsSelect(new Vector3(18, 28, 0)),
        ];
    }

    /// <summary>Whether its picture lies there, which is as large as the fixture makes all of them.</summary>
    private static bool Covers(Building building, Vector3 point)
    {
        // Measured from the picture's centre: half of 256 by 200 pixels, at 100 pixels a unit, is
        // 1.28 by 1.
        var off = Vector3.Abs(point - building.ChildSpriteObj!.Transform.Position);
        return off.X <= 1.28f && off.Y <= 1;
    }

    private void ChangeFarms(int times)
    {
        for (var i = 0; i < times; i++)
        {
            var isSelf = i % 2 == 0;
            // Of the seven rows from 10 to 58 only 18 and 42 divide by three, so a round places
            // two ships and five granaries.
            for (var y = 10; y < 60; y += 8)
                Place(y % 3 == 0 ? Ship : Granary, 15, y, isSelf);
            // Between none and three frames pass before the farm is cleared, so buildings go
            // before, during and after their loading. The four frames at the end let late objects
            // arrive and be given back.
            Frames(i % 4);
            Building.ClearAllBuilding();
            Grid.ClearAllData();
            Frames(4);
        }
    }
}
