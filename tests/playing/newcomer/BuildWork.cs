/*
 * Plays the newcomer's building by taps and drags on the screen. Tend first unwraps finished
 * sites, then goes through the building list and calls Build for a card as long as IsWanted allows
 * it and PlaceFor finds room. Decisions are read from the game's own data, while the deeds go
 * through the finger, which is then told what change in that data to expect. So each new decision
 * rests on the state after the last building.
 */
using System.Numerics;
using BrixGame;
using Plotmere;
using static BrixGame.BuildingType;

namespace Tests.Playing;

/// <summary>The newcomer builds whatever brings something forth, as soon as he may and can pay.</summary>
internal sealed class BuildWork(Finger finger)
{
    private const string Sheet = "UI-Build/Sheet";
    private const int CardsOnPage = 8;

    private static readonly BuildingFunctionEnum[] useful = [BuildingFunctionEnum.Block, BuildingFunctionEnum.Production, BuildingFunctionEnum.Incubation, BuildingFunctionEnum.FruitTree];

    /// <summary>The middle of his fields.</summary>
    public static Vector3 Home => Building.blockListSet.Aggregate(Vector3.Zero, static (sum, plot) => sum + plot.Position with { Z = 0 }) / Building.blockListSet.Count;

    private static TiledMod Grid => TiledMod.GetInstance();

    public void Tend()
    {
        // The list is a copy, since a tap puts another building under the same id in the
        // dictionary that is read here.
        foreach (var site in Building.buildDic.Values.Where(Sight.IsWrapped).ToList())
        {
            if (finger.Tap(site))
                finger.Expect(() => Building.FromIdGetBuilding(site.ObjectId) != site, $"the new {site.Conf!.Name}");
        }

        // Tab and card are counted along because Build finds both on the sheet by position.
        foreach (var (tab, list) in ConfBuildingList.array.Index())
        {
            foreach (var (card, sn) in list.BuildingId.Index())
            {
                while (IsWanted(sn) && PlaceFor(ConfBuildingBasics.Get(sn)!) is { } place)
                    Build(sn, tab, card, place);
            }
        }
    }

    private static List<Building> Standing(int sn) => [.. Building.buildDic.Values.Where(building => building.Conf!.sn == sn)];

    /// <summary>What its card will tell him.</summary>
    private static bool IsWanted(int sn)
    {
        var card = new BuildConfig(sn);
        Standing(sn).ForEach(building => card.AddOnce(building.ObjectId));
        return useful.Contains((BuildingFunctionEnum)card.ConfBasics!.FunctionType) && !card.IsLockBuild() && card.Count < card.GetLimitCount() && card.GetBuildExpend() <= Sight.Coins;
    }

    /// <summary>Plots lie together; all else keeps away from them.</summary>
    private static Vector3? PlaceFor(ConfBuildingBasics kind)
    {
        // The best place is the one whose distance from home comes closest to this. Of places 3,
        // 4.5 and 6 away, a plot takes the first and a workshop the second, which misses 4 by only
        // 0.5.
        var (home, distance) = (Home, kind.FunctionType == (int)BuildingFunctionEnum.Block ? 0 : 4);
        var free =
            from y in Enumerable.Range(0, Grid.MapHeight)
            from x in Enumerable.Range(0, Grid.MapWidth)
            where Grid.ClickTerrain(x, y, out _) && Grid.CheckNormalData(x, y, kind.Width, kind.Heigh)
            let place = Grid.TiledPos2WorldPos(x, y, kind.Width, kind.Heigh) with { Z = 0 }
            orderby Math.Abs(Vector3.Distance(place, home) - distance)
            select (Vector3?)place;
        // The places were made nullable so that a full map gives null here, and not the zero
        // point.
        return free.FirstOrDefault();
    }

    private void Build(int sn, int tab, int card, Vector3 place)
    {
        var count = Standing(sn).Count;
        // Near the middle it is far enough from its card for a drag.
        finger.LookAt(place, 0.1f);
        finger.Tap("UI-Main/Build");
        finger.Await(Sheet);
        finger.Tap(Sight.Entries($"{Sheet}/Tabs")[tab]);
        // The sheet may still show a later page, and cards are counted from the first.
        if (Sight.Has($"{Sheet}/Back"))
            finger.Tap($"{Sheet}/Back");
        // Cards 0 to 7 are on the first page. Card 10 needs one step forth and is entry 2 there.
        if (card >= CardsOnPage)
            finger.Tap($"{Sheet}/Forth");

        finger.Stroke(Sight.Entries($"{Sheet}/Cards")[card % CardsOnPage], [place]);
        finger.Expect(() => Standing(sn).Count > count, $"a {ConfBuildingBasics.Get(sn)!.Name}");
        finger.Close($"{Sheet}/Close");
    }
}
