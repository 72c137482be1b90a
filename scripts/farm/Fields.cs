using System.Numerics;
using msg;

namespace BrixGame;

/// <summary>Sowing and harvest: every plot that a stroke meets gets its seed or gives its crop at once. The server answers later.</summary>
public sealed class Fields : BrixModule
{
    private const int PlainHarvest = 0;

    /// <summary>Seeds that are in the earth already, while the granary still counts them.</summary>
    private readonly Dictionary<long, int> sown = [];

    /// <summary>Plots whose harvest the server has not answered yet, with the seed that waits for that; 0 for none.</summary>
    private readonly Dictionary<long, int> cut = [];

    /// <summary>Raids of which the plots do not know yet: the server tells of them before the farm stands.</summary>
    private readonly List<DBuildStealInfo> raids = [];

    private int seed;

    // The trays take over these handlers when their screen is made.
    public override void Start()
    {
        Events.Sowing.EntrySowingMod += static plot => Events.UI.ShowSowingPage.SafeInvoke(plot.Position);
        Events.Sowing.SetSowingSeed += sn => seed = (int)sn!;
        Events.Sowing.CheckSowingDrag += Sow;
        Events.Reward.EntryRewardMod += static plot => Events.UI.ShowRewardPage.SafeInvoke(plot.Position);
        Events.Reward.CheckRewardDrag += Harvest;
        Events.Game.ClearOperationUI += PutAway;
        Events.Building.ClearAllBuilding += sown.Clear;
        Events.Building.ClearAllBuilding += cut.Clear;
        Server.On<SCSoilPlantResult>(HasSown);
        Server.On<SCSoilPlantMatureResult>(HasHarvested);
        Server.On<SCSoilPlantSpeedResult>(HasHurried);
        Server.On<SCInitData>(_ => raids.Clear());
        Server.On<SCSendBuildStealInfo>(news => raids.AddRange(news.InfoList ?? []));
    }

    public override void Update()
    {
        foreach (var plot in Building.blockListSet)
            plot.UpdateCropState();
        if (raids.Count > 0 && FrameMgr.Instance.IsVisible("UI-HeadUIPanel"))
            raids.RemoveAll(Show);
    }

    /// <summary>Has a crop ripen at once, for diamonds.</summary>
    public static void Hurry(Block plot)
    {
        plot.SetMatureStateFake();
        Server.Send(new CSSoilPlantSpeed { SoilId = plot.ObjectId });
    }

    private static Block? Plot(DBuildingInfo? info) => Building.FromIdGetBuilding(info?.Id ?? 0) as Block;

    /// <summary>Shows over its plot who was there; answers whether the plot stands already.</summary>
    private static bool Show(DBuildStealInfo raid)
    {
        if (Building.FromIdGetBuilding(raid.Buildid) is not Block plot)
            return false;

        plot.ShowUIBlock(raid);
        return true;
    }

    private static void PutAway()
    {
        Events.UI.HideSowingPage.SafeInvoke(true);
        Events.UI.HideRewardPage.SafeInvoke(true);
    }

    private void Sow(Vector3 from, Vector3 to)
    {
        foreach (var plot in Building.blockListSet)
        {
            if (!plot.CanSowing || !plot.CheckDragOper(from, to))
                continue;

            // The answer to the harvest is meant for the old crop: the new one comes after it.
            if (cut.ContainsKey(plot.ObjectId))
                cut[plot.ObjectId] = seed;
            else if (!Sow(plot, seed))
                continue;

            MakeRoom();
        }
    }

    /// <summary>Answers whether there was a seed left.</summary>
    private bool Sow(Block plot, int sn)
    {
        if (ConfBotany.Get(sn) is not { } crop || Left(crop) == 0)
            return false;

        sown[plot.ObjectId] = sn;
        plot.CreateCrop(new DFarm { FarmerId = sn, Time = crop.GrowTime * 1000L });
        GameUtil.PlantingCropSn(sn);
        Server.Send(new CSSoilPlant { SoilId = plot.ObjectId, FarmerId = sn, TimeSec = crop.GrowTime });
        Events.UI.SowingSuccessOnce.SafeInvoke(null);
        return true;
    }

    private int Left(ConfBotany crop)
    {
        var left = Events.Depot.GetItemCountBySnFromGranary.SafeInvoke(crop.HarvesID);
        foreach (var waiting in sown.Values)
        {
            if (waiting == crop.sn)
                left--;
        }

        return Math.Max(left, 0);
    }

    private void HasSown(SCSoilPlantResult answer)
    {
        if (Plot(answer.Info) is { } plot && !(sown.Remove(plot.ObjectId) && answer.Result))
            TakeRecord(plot, answer.Info!);
    }

    /// <summary>Shows what the server has: it has refused, or the farm was put up anew while the request was on its way.</summary>
    private static void TakeRecord(Block plot, DBuildingInfo record)
    {
        var crop = record.Farm ?? new DFarm();
        if (plot.CanSpeed || plot.CanReward)
            GameUtil.RewardCropSn(plot.GetCropID());
        if (crop.FarmerId > 0)
            GameUtil.PlantingCropSn(crop.FarmerId);
        plot.CreateCrop(crop);
    }

    /// <summary>The tray would be in the finger's way, and the plot that asked for it has got what it wanted.</summary>
    private static void MakeRoom()
    {
        Events.UI.HideSowingPage.SafeInvoke(false);
        Events.UI.HideRewardPage.SafeInvoke(false);
        SelectBuilding.ClearLockbuilding();
    }

    private void Harvest(Vector3 from, Vector3 to)
    {
        foreach (var plot in Building.blockListSet)
        {
            if (!plot.CanReward || !plot.CheckDragOper(from, to))
                continue;

            cut[plot.ObjectId] = 0;
            plot.RewardCropFake();
            Server.Send(new CSSoilPlantMature { SoilId = plot.ObjectId, Type = PlainHarvest });
            MakeRoom();
        }
    }

    private void HasHarvested(SCSoilPlantMatureResult answer)
    {
        // Who takes note of a raid has not cut anything.
        if (answer.Type != PlainHarvest || Plot(answer.Info) is not { } plot)
            return;

        if (!cut.Remove(plot.ObjectId, out var next))
        {
            TakeRecord(plot, answer.Info!);
            return;
        }

        if (!answer.Result)
        {
            Restore(plot, answer.Info!);
            return;
        }

        GameUtil.RewardCropSn(plot.GetCropID());
        plot.RewardCropReal(answer);
        Sow(plot, next);
    }

    /// <summary>The crop stands again. Where the plot's own clock was wrong about it, the server's counts.</summary>
    private static void Restore(Block plot, DBuildingInfo record)
    {
        plot.RewardErrorRevert();
        if (plot.CanReward != record.Farm is { FarmerId: > 0, Time: <= 0 })
            TakeRecord(plot, record);
    }

    private void HasHurried(SCSoilPlantSpeedResult answer)
    {
        if (Plot(answer.Info) is not { } plot)
            return;

        plot.FakeCreateIng = false;
        // One that is cut already hears of its crop with the answer to that.
        if (!cut.ContainsKey(plot.ObjectId))
            TakeRecord(plot, answer.Info!);
    }
}
