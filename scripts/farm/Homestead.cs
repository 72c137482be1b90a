using msg;
using static BrixGame.BuildingType;

namespace BrixGame;

/// <summary>The buildings of the player's farm, as the server tells of them.</summary>
public sealed class Homestead : BrixModule
{
    /// <summary>Whether the farm that is shown is the player's own.</summary>
    private static bool isHome = true;

    /// <summary>The buildings whose moves the server has not answered yet, once for each move.</summary>
    private static readonly List<long> moving = [];

    public override void Start()
    {
        Events.Building.BuildingDrag += Move;
        Events.Building.ClearAllBuilding += FreeGround;
        Events.Building.ClearAllBuilding += moving.Clear;
        Server.On<SCBuildingCreate>(HasBuilt);
        Server.On<SCBuildingDrag>(HasMoved);
        Server.On<SCBuildingRotate>(answer => Find(answer.Info)?.RefreshDir(answer.Info!.IsDir));
        Server.On<SCBuildingRecycle>(HasStored);
        Server.On<SCBuildingDone>(answer => Replace(answer.Info));
        Server.On<SCBuildingRepair>(HasRepaired);
        Server.On<SCBuildingSpeedUp>(HasHurried);
        Server.On<SCShopAdsInfo>(static _ => Tips.Say("NewsStand"));
    }

    public override void Update()
    {
        // A building may leave the farm while it is ticked.
        for (var i = Building.updateList.Count - 1; i >= 0; i--)
        {
            if (i < Building.updateList.Count)
                Building.updateList[i].Update();
        }

        if (!isHome)
            TendOthersCrops();
        ParticleCacheMgr.Instance.Update();
    }

    /// <summary>Puts up a whole farm in the place of the last one.</summary>
    /// <param name="isOwn">Others' farms can only be looked at.</param>
    public void Show(List<DBuildingInfo> records, bool isOwn = true)
    {
        isHome = isOwn;
        Building.ClearAllBuilding();
        GameUtil.ClearCropSnInfo();
        foreach (var record in records)
            PutUp(record);
        if (isOwn)
            Catalogue.CountFarm();
    }

    public static Building? PutUp(DBuildingInfo record)
    {
        // A newer server may know buildings that this game does not: the rest of the farm stands all the same.
        if (ConfBuildingBasics.Get(record.Sn) is not { } conf)
            return null;

        var building = isHome ? Make(conf, record) : MakeOthers(conf, record);
        if (record.DoneTime < 0)
            building.SetInvalidBuild();
        building.Rotate = record.IsDir;
        building.ObjectId = record.Id;
        building.SetPosition(record.Pos?.X ?? 0, record.Pos?.Y ?? 0);
        (building as VoiceHouse)?.UpdateDSpker(record.Spker);
        Curtain.Await(building);
        building.OnLoad();
        if (building is Block plot && record.Farm is { FarmerId: > 0 } crop)
        {
            plot.CreateCrop(crop);
            if (isHome)
                GameUtil.PlantingCropSn(crop.FarmerId);
        }

        if (building is Pen pen)
            record.Feed?.InfosList?.ForEach(pen.Show);

        return building;
    }

    /// <summary>A building has left the player's farm.</summary>
    public static void TakeDown(long id)
    {
        if (Building.FromIdGetBuilding(id) is not { } building)
            return;

        Catalogue.Remove(building.Conf!.sn, id);
        building.ClearTMXData();
        building.Dispose();
    }

    /// <summary>Buildings leave their marks on the map when they go. Vessels lie on the sea, which is never free.</summary>
    private static void FreeGround()
    {
        foreach (var building in Building.buildDic.Values)
        {
            if (building is not ShipBuild)
                building.ClearTMXData();
        }
    }

    private static Building Make(ConfBuildingBasics conf, DBuildingInfo record)
    {
        if (record.DoneTime > 0)
            return new ConstructionSite(conf, record);

        return (BuildingFunctionEnum)conf.FunctionType switch
        {
            BuildingFunctionEnum.MainHouse => new Farmhouse(conf),
            BuildingFunctionEnum.Block => new Block(conf, true),
            BuildingFunctionEnum.Incubation => new Pen(conf),
            BuildingFunctionEnum.OrderPanel => new OrderBoard(conf, record.Order),
            BuildingFunctionEnum.Production => new Workshop(conf, record.Manu),
            BuildingFunctionEnum.FruitTree => new FruitTree(conf, record.Tree),
            BuildingFunctionEnum.AdsHouse => new AdsHouse(conf),
            BuildingFunctionEnum.Marina => new ShipBuildHouse(conf, true),
            BuildingFunctionEnum.VoiceHouse => new VoiceHouse(conf, true),
            BuildingFunctionEnum.DecorationsBuild or (>= BuildingFunctionEnum.DecorationsFenceStart and <= BuildingFunctionEnum.DecorationsFenceEnd) =>
                new DecorationsBuild(conf, true),
            _ => new House(conf),
        };
    }

    private static Building MakeOthers(ConfBuildingBasics conf, DBuildingInfo record) => (BuildingFunctionEnum)conf.FunctionType switch
    {
        _ when record.DoneTime > 0 => new ConstructionSite(conf, record) { IsSelf = false },
        BuildingFunctionEnum.FruitTree => new FruitTree(conf, record.Tree) { IsSelf = false },
        BuildingFunctionEnum.Block => new Block(conf, false),
        BuildingFunctionEnum.Marina => new ShipBuildHouse(conf, false),
        BuildingFunctionEnum.Incubation => new Pen(conf) { IsSelf = false },
        BuildingFunctionEnum.DecorationsBuild or (>= BuildingFunctionEnum.DecorationsFenceStart and <= BuildingFunctionEnum.DecorationsFenceEnd) =>
            new DecorationsBuild(conf, false),
        BuildingFunctionEnum.AdsHouse => new AdsHouse(conf) { IsSelf = false },
        BuildingFunctionEnum.VoiceHouse => new VoiceHouse(conf, false),
        _ => new Building(conf) { IsSelf = false },
    };

    /// <summary>Only the player's own plots are in the list of plots.</summary>
    private static void TendOthersCrops()
    {
        foreach (var building in Building.buildDic.Values)
            (building as Block)?.UpdateCropState();
    }

    private static Building? Find(DBuildingInfo? info) => Building.FromIdGetBuilding(info?.Id ?? 0);

    private static void Replace(DBuildingInfo? info)
    {
        if (Find(info) is not { } old)
            return;

        old.ClearTMXData();
        (old as ShipBuildHouse)?.destroyShip();
        old.Dispose();
        PutUp(info!);
    }

    /// <summary>A dock that is asked for once more keeps its ships.</summary>
    private static void HasRepaired(SCBuildingRepair answer)
    {
        if (answer.Result)
            Replace(answer.Info);
    }

    private static void Move(long id, int x, int y)
    {
        if (Building.FromIdGetBuilding(id) is not { } building)
            return;

        var isMoved = building.ServerPos.X != x || building.ServerPos.Y != y;
        building.SetPosition(x, y);
        if (!isMoved)
            return;

        moving.Add(id);
        Server.Send(new CSBuildingDrag { Id = id, Pos = new DVector2 { X = x, Y = y } });
    }

    private static void HasMoved(SCBuildingDrag answer)
    {
        // Of several moves only the last answer tells where it stands.
        moving.Remove(answer.Id);
        if (moving.Contains(answer.Id))
            return;
        if (Building.FromIdGetBuilding(answer.Id) is not { } building || answer.Pos is not { } place || (building.ServerPos.X == place.X && building.ServerPos.Y == place.Y))
            return;

        // It was refused, because something else was quicker: that one's marks lie under its own.
        Events.Game.ClearOperationUI.SafeInvoke();
        building.ClearTMXData();
        building.SetPosition(place.X, place.Y);
        foreach (var other in Building.buildDic.Values.Where(static other => other.IsNeedAddCollider))
            other.AddTMXData();
    }

    private static void HasBuilt(SCBuildingCreate answer)
    {
        if (answer.Info is { } info)
        {
            // The player may have left for another farm meanwhile.
            if (isHome)
                PutUp(info);
            Catalogue.Add(info.Sn, info.Id);
        }
        else if (ConfStr.Get(answer.Result) is { } reason)
        {
            Events.UITips.ShowTextTipsinCenter.SafeInvoke(reason.strContent);
        }
    }

    private static void HasStored(SCBuildingRecycle answer)
    {
        if (answer.Result)
            TakeDown(answer.Id);
    }

    private static void HasHurried(SCBuildingSpeedUp answer)
    {
        // The client counts the server's time in whole seconds: who has paid shall not wait for the next one.
        if (answer.Result && Building.FromIdGetBuilding(answer.Id) is ConstructionSite site)
            site.DoneAt = Math.Min(answer.DoneTime, TimeUtil.GetServerTime());
    }
}
