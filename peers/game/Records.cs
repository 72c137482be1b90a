using BrixGame;
using msg;
using Peers.Game.Rules;
using static BrixGame.BuildingType;
using Building = Peers.Game.Rules.Building;

namespace Peers.Game;

/// <summary>Puts what belongs to a farm into the records that the client reads.</summary>
public sealed class Records(DepotRules depots, GameClock clock)
{
    public DBuildingInfo Of(Farm farm, Building building)
    {
        var record = new DBuildingInfo
        {
            Id = building.Id,
            Sn = building.Sn,
            Pos = new DVector2 { X = building.X, Y = building.Y },
            IsDir = building.Turned,
            DoneTime = building.DoneAt,
        };

        switch ((BuildingFunctionEnum)ConfBuildingBasics.Get(building.Sn)!.FunctionType)
        {
            case BuildingFunctionEnum.Block:
                record.Farm = new DFarm { FarmerId = building.Crop?.Sn ?? 0, Time = Math.Max(0, (building.Crop?.RipeAt ?? 0) - clock.Now) };
                break;
            case BuildingFunctionEnum.Granary or BuildingFunctionEnum.Goods:
                record.Depot = new DDepot { Level = building.DepotLevel, ItemList = Contents(farm, (BuildingTypeEnum)building.Sn) };
                break;
            case BuildingFunctionEnum.VoiceHouse:
                record.Spker = new DSpker { Msg = building.Voice ?? "" };
                break;
        }
        return record;
    }

    public static DHumanInfo Of(Farm farm) => new()
    {
        Id = farm.Id,
        Name = farm.Player.Name,
        Level = farm.Player.Level,
        Exp = farm.Player.Exp,
        Coin = farm.Count(Money.Coins),
        Diamond = farm.Count(Money.Diamonds),
        Nation = farm.Player.Nation,
        Raiseflag = farm.Player.FlagRaised,
        Beginner = farm.Player.GuideStep,
        HeadSn = farm.Player.Portrait,
    };

    /// <summary>The fields of a player that are no longer what they were.</summary>
    public static DHumanInfo Difference(DHumanInfo before, DHumanInfo now)
    {
        var changed = new DHumanInfo();
        if (now.Name != before.Name)
            changed.Name = now.Name;
        if (now.Level != before.Level)
            changed.Level = now.Level;
        if (now.Exp != before.Exp)
            changed.Exp = now.Exp;
        if (now.Coin != before.Coin)
            changed.Coin = now.Coin;
        if (now.Diamond != before.Diamond)
            changed.Diamond = now.Diamond;
        if (now.Nation != before.Nation)
            changed.Nation = now.Nation;
        if (now.Raiseflag != before.Raiseflag)
            changed.Raiseflag = now.Raiseflag;
        if (now.Beginner != before.Beginner)
            changed.Beginner = now.Beginner;
        if (now.HeadSn != before.HeadSn)
            changed.HeadSn = now.HeadSn;
        return changed;
    }

    public SCDepotNumberChange FillingOf(Farm farm, BuildingTypeEnum depot) => new()
    {
        BuildSn = (int)depot,
        CurrNum = depots.Filling(farm, depot),
        MaxNum = depots.Capacity(farm, depot),
    };

    private List<DItem> Contents(Farm farm, BuildingTypeEnum depot) =>
        [.. farm.Items.Where(item => depots.DepotOf(item.Key) == depot).Select(item => new DItem { Id = item.Key, Num = item.Value })];
}
