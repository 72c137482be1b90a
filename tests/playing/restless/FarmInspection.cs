/*
 * Compares what the game shows with what the server holds, and gives one sentence for each
 * difference, so that an empty result means agreement. Faults checks the player first, then the
 * purse, then what is on the screen, and at home the buildings and cells too; Ground can be asked
 * alone. Much of the comparing happens only while the result is enumerated, so it has to be read
 * before the game goes on.
 */
using BrixGame;
using Peers.Game.Rules;
using Plotmere;
using Stage;
using Building = BrixGame.Building;

namespace Tests.Playing;

/// <summary>Holds the game at rest against itself and against the server.</summary>
internal sealed class FarmInspection(Village village)
{
    /// <summary>Milliseconds by which the game and the server may differ on when a thing is ready: an answer takes its time.</summary>
    public const long Leeway = 4000;

    /// <summary>
    /// The Z at which a building counts as lifted. Lifting compares it exactly, and allows it to
    /// the one in hand only.
    /// </summary>
    private const float LiftedDepth = -15;

    private static PlayerInfo Player => PlayerInfo.Instance;

    /// <summary>
    /// Null unless a long tap is under way, even if a building is still locked.
    /// </summary>
    private static Building? Lifted => SelectBuilding.IsLongTaping ? Building.buildDic.Values.FirstOrDefault(SelectBuilding.IsLockBuilding) : null;

    public IEnumerable<string> Faults()
    {
        var own = village.FarmOf(Village.Me);
        // With the wrong player every other comparison would differ too, so this one is reported
        // alone.
        if (Player.HumanId != own.Id)
            return [$"player {Player.HumanId} is shown, but {own.Id} has logged in"];

        var faults = Purse(own);
        // Away in a level there is no farm to look at; of another's farm the player sees what it was when he came.
        if (!SceneStaticData.MainCamera)
            return faults;
        faults = faults.Concat(Covers()).Concat(Lifting()).Concat(Strays());
        return BrixGame.Events.MainUILogic.CheckIsInMyHome.SafeInvoke() ? faults.Concat(Buildings(own)).Concat(Ground()) : faults;
    }

    /// <summary>What is wrong with the cells of the player's own farm.</summary>
    public IEnumerable<string> Ground() => Cells(village.FarmOf(Village.Me)).Concat(UnseenTrees(village.FarmOf(Village.Me)));

    private IEnumerable<string> Purse(Farm farm)
    {
        (string What, object Shown, int Real)[] values =
        [
            ("level", Player.GetFakeData(PlayerProperty.Level), farm.Player.Level),
            ("experience", Player.GetFakeData(PlayerProperty.EXP), farm.Player.Exp),
            ("coins", Player.GetFakeData(PlayerProperty.COIN), farm.Count(Money.Coins)),
            ("diamonds", Player.GetFakeData(PlayerProperty.DIAMOND), farm.Count(Money.Diamonds)),
            .. from item in ConfItem.array
               where village.Server.Rules.Depots.DepotOf(item.sn) is not null
               select (item.name, (object)GameUtil.GetItemCount(item.sn), farm.Count(item.sn)),
        ];
        // Equals on a boxed value is true only for an int of the same amount; a number shown in
        // another type counts as a difference.
        return from value in values where !value.Real.Equals(value.Shown) select $"{value.What}: {value.Shown} on the screen, {value.Real} on the server";
    }

    /// <summary>What lies over the farm's own buttons, though nothing there or in front of it answers to a tap.</summary>
    private static IEnumerable<string> Covers()
    {
        // The highest sorting order among the visible widgets that take clicks, or 0 if there are
        // none. With 5 here, a cover at 5 passes and one at 6 is reported.
        var answering = new Glimpse().Widgets.Keys.Where(static widget => widget.GetInParents<IClickHandler>() is not null).Select(Order).DefaultIfEmpty().Max();
        return
            from button in ScenePlace.Find("UI-Main")?.GetAllInChildren<Button>() ?? []
            let place = ScenePlace.InWindow(button.SceneObject)
            where place is not null
            let cover = Sight.WidgetAt(place.Value)
            where cover is not null && Order(cover) > answering
            select $"{cover.Path} lies over {button.SceneObject.Path}";

        static int Order(SceneObject widget) => widget.GetInParents<Canvas>()!.Root.SortingOrder;
    }

    private static IEnumerable<string> Lifting()
    {
        // The long tap and its buttons must be there together or not at all; either one alone is a
        // fault.
        var hasPopup = FrameMgr.Instance.IsVisible("UI-zhuangshi");
        if (SelectBuilding.IsLongTaping != hasPopup)
            yield return hasPopup ? "the buttons of a lifted building are up without one" : "a building is lifted without a finger or its buttons";
        foreach (var building in Building.buildDic.Values.Where(static building => building.Position.Z == LiftedDepth && building != Lifted))
            yield return $"{building.Conf!.Name} {building.ObjectId} floats over its neighbours";
    }

    /// <summary>Pictures of buildings that belong to none: one that was being placed, and was never answered for.</summary>
    private static IEnumerable<string> Strays() =>
        from building in Sight.Things where building.ObjectId == 0 select $"a {building.Conf!.Name} stands on the farm that the server has never heard of";

    /// <summary>
    /// Looks both ways: first for buildings that only the game has, then through the server's own
    /// for those that are missing or differ.
    /// </summary>
    private IEnumerable<string> Buildings(Farm farm)
    {
        // Ships are no buildings of the server's.
        foreach (var extra in Building.buildDic.Values.Where(building => farm.Building(building.ObjectId) is null && building.Conf!.FunctionType != (int)BuildingType.BuildingFunctionEnum.Marina))
            yield return $"{extra.Conf!.Name} {extra.ObjectId} is not on the server";

        foreach (var real in farm.Buildings)
        {
            var shown = Building.FromIdGetBuilding(real.Id);
            // A building missing from the screen makes all four parts null, which never equal the
            // server's values, so the same comparison reports it.
            var seen = (shown?.Conf?.sn, (int?)shown?.ServerPos.X, (int?)shown?.ServerPos.Y, shown?.Rotate);
            if (seen != (real.Sn, real.X, real.Y, real.Turned))
                yield return $"building {real.Id} is {seen} on the screen, {(real.Sn, real.X, real.Y, real.Turned)} on the server";
            if (shown is Block plot && CropFault(plot, real) is { } fault)
                yield return $"plot {real.Id} {fault}";
            if (shown is not null && new WorkInspection(village).Fault(shown, real) is { } difference)
                yield return difference;
        }
    }

    private string? CropFault(Block plot, Peers.Game.Rules.Building real)
    {
        // The game says -1 for a plot without a crop, where the server has null.
        if (plot.GetCropID() != (real.Crop?.Sn ?? -1))
            return $"shows crop {plot.GetCropID()}, the server has {real.Crop}";

        var left = real.Crop?.RipeAt - village.Server.Clock.Now;
        // With 5000 ms left the plot must offer to speed the crop up, and 5000 ms past ripeness it
        // must not; at 3000 either is accepted. Without a crop left is null, both comparisons are
        // false, and nothing is reported.
        return left > Leeway && !plot.CanSpeed || left < -Leeway && plot.CanSpeed ? $"is wrong about a crop that is ripe in {left} ms" : null;
    }

    private IEnumerable<string> UnseenTrees(Farm farm)
    {
        var shown = Sight.Things.Select(static building => building.ObjectId).ToHashSet();
        // One cell on opened land, or on none of the pieces, is enough for a tree to be expected.
        // One that stands wholly on closed land may stay unseen.
        return
            from tree in village.Map.Trees
            where !farm.Player.Cleared.Contains(tree.Index) && !shown.Contains(tree.Index)
            where tree.Cells.Any(cell => village.Map.LandAt(cell) is not { } piece || farm.Player.Opened.Contains(piece.Index))
            select $"the tree at {tree.X},{tree.Y} is in the way, but not to be seen";
    }

    /// <summary>A cell is free on the grid exactly when the server would let something stand there.</summary>
    private IEnumerable<string> Cells(Farm farm)
    {
        var grid = TiledMod.GetInstance();
        // The cells of a lifted building are left out, so the grid must show them free while it is
        // in hand. With none lifted the comparison with null keeps every building.
        HashSet<(int, int)> covered =
        [
            .. from building in farm.Buildings
               where building.Id != Lifted?.ObjectId
               let kind = ConfBuildingBasics.Get(building.Sn)!
               from cell in Peers.Game.Rules.Ground.Cells(building.X, building.Y, kind.Width, kind.Heigh)
               select cell,
        ];
        // Both conditions are needed: the land must allow building there, and no building may
        // cover the cell.
        return
            from y in Enumerable.Range(0, grid.MapHeight)
            from x in Enumerable.Range(0, grid.MapWidth)
            let isFree = village.Server.Rules.Land.IsFree(farm, (x, y)) && !covered.Contains((x, y))
            where grid.ClickTerrain(x, y, out _) != isFree
            select $"cell {x},{y} is {(isFree ? "free" : "covered")} on the server, but not on the grid";
    }
}
