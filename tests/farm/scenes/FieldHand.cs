using System.Numerics;
using BrixGame;
using msg;
using Stage;
using Events = BrixGame.Events;

namespace Tests.FarmWorld;

/// <summary>Does for the plots what the scripts do: ticks them, and sows and harvests what the strokes meet. Every wish is granted.</summary>
internal sealed class FieldHand : Behaviour
{
    private readonly Dictionary<int, int> granary = [];
    private int seed;

    public List<Block> Plots { get; } = [];

    /// <summary>The plots that were sown, in the order in which the strokes met them.</summary>
    public List<Block> Sown { get; } = [];

    /// <summary>The strokes of seeds and sickle, from point to point.</summary>
    public List<(Vector3 From, Vector3 To)> Strokes { get; } = [];

    /// <summary>Seconds until the server answers a harvest; none if it never does.</summary>
    public float? AnswerTime { get; set; } = 0.2f;

    public bool Refuses { get; set; }

    /// <summary>What comes on top of a harvest.</summary>
    public DItem? Extra { get; set; }

    /// <summary>To be called before the screen with the trays is opened.</summary>
    public void Listen()
    {
        Events.Depot.GetItemCountBySnFromGranary = new Func<int, int>(sn => granary.GetValueOrDefault(sn));
        Events.Sowing.SetSowingSeed = new Action<object?>(sn => seed = (int)sn!);
        Events.Sowing.CheckSowingDrag = new Action<Vector3, Vector3>(Sow);
        Events.Reward.CheckRewardDrag = new Action<Vector3, Vector3>(Harvest);
        Events.Sowing.EntrySowingMod = new Action<Building>(plot => ShowTray(plot, isRipe: false));
        Events.Reward.EntryRewardMod = new Action<Building>(plot => ShowTray(plot, isRipe: true));
    }

    public static void Leave()
    {
        Events.Depot.GetItemCountBySnFromGranary.Dispose();
        Events.Sowing.SetSowingSeed.Dispose();
        Events.Sowing.CheckSowingDrag.Dispose();
        Events.Reward.CheckRewardDrag.Dispose();
        Events.Sowing.EntrySowingMod.Dispose();
        Events.Reward.EntryRewardMod.Dispose();
    }

    public void Store(int sn, int count) => granary[sn] = count;

    public Block AddPlot(int x, int y, Block? before = null)
    {
        var plot = before ?? new Block(ConfBuildingBasics.array.First(static conf => conf.FunctionType == (int)BuildingType.BuildingFunctionEnum.Block), true);
        plot.ObjectId = 1000 + Plots.Count;
        plot.SetPosition(x, y);
        plot.OnLoad();
        Plots.Add(plot);
        return plot;
    }

    protected internal override void OnUpdate()
    {
        TimeUtil.UpdateTime();
        foreach (var plot in Plots)
            plot.UpdateCropState();
        ParticleCacheMgr.Instance.Update();
    }

    private static void ShowTray(Building plot, bool isRipe)
    {
        (isRipe ? Events.UI.HideSowingPage : Events.UI.HideRewardPage).SafeInvoke(true);
        (isRipe ? Events.UI.ShowRewardPage : Events.UI.ShowSowingPage).SafeInvoke(plot.Position);
    }

    private void Sow(Vector3 from, Vector3 to)
    {
        Strokes.Add((from, to));
        foreach (var plot in Plots)
        {
            if (!plot.CanSowing || granary.GetValueOrDefault(seed) == 0 || !plot.CheckDragOper(from, to))
                continue;

            plot.CreateCrop(new DFarm { FarmerId = seed, Time = ConfBotany.Get(seed)!.GrowTime * 1000L });
            granary[seed]--;
            Sown.Add(plot);
            // The tray would be in the way of the finger.
            Events.UI.HideSowingPage.SafeInvoke(false);
            Events.UI.SowingSuccessOnce.SafeInvoke(null);
        }
    }

    private void Harvest(Vector3 from, Vector3 to)
    {
        Strokes.Add((from, to));
        foreach (var plot in Plots)
        {
            if (!plot.CanReward || !plot.CheckDragOper(from, to))
                continue;

            plot.RewardCropFake();
            Events.UI.HideRewardPage.SafeInvoke(false);
            if (AnswerTime is { } time)
                CallLater(() => Answer(plot), time);
        }
    }

    private void Answer(Block plot)
    {
        if (Refuses)
        {
            plot.RewardErrorRevert();
            return;
        }

        var result = new SCSoilPlantMatureResult { Num = 2, Exp = 3 };
        if (Extra is { } extra)
            result.Item = extra;
        plot.RewardCropReal(result);
    }
}
