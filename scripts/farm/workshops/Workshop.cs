using System.Numerics;
using msg;

namespace BrixGame;

/// <summary>A workshop: it makes one thing after the other, and keeps what is done until the player takes it.</summary>
public sealed class Workshop : Building
{
    /// <summary>Takes what is done: the only change of its things that the player makes.</summary>
    private const int Take = 1;

    private const float StarDelay = 0.5f;

    private static readonly Vector3 door = new(0, 0.4f, 0);

    private readonly List<Job> jobs = [];
    private readonly Bubble bubble;

    public Workshop(ConfBuildingBasics conf, DManufacture? state)
    {
        InitConfData(conf);
        NeedUpdate = true;
        bubble = new Bubble(this);
        (Places, PlacePrice) = (state?.Num ?? 0, state?.Diamind ?? 0);
        foreach (var recipe in state?.AlreadySnList ?? [])
            Add(recipe, 0);
        foreach (var recipe in state?.IngSnList ?? [])
            Add(recipe, jobs.Count == (state!.AlreadySnList?.Count ?? 0) ? state.Time / 1000f : null);
    }

    /// <summary>What it has in hand, the oldest first.</summary>
    public IReadOnlyList<Job> Jobs => jobs;

    /// <summary>How many things it can have in hand.</summary>
    public int Places { get; private set; }

    /// <summary>The diamonds for one place more; 0 when there is none.</summary>
    public int PlacePrice { get; private set; }

    public bool HasDone => jobs is [{ IsDone: true }, ..];

    public override void Update() => bubble.Show(HasDone ? GameUtil.GetItemIcon(jobs[0].Recipe.CompoundSn) : "");

    public override void ClickBuilding()
    {
        base.ClickBuilding();
        if (!CheckBuildingValid())
            return;

        if (HasDone)
            TakeFirst();
        else
            ProductionUI.Show(this);
    }

    public override void Dispose()
    {
        bubble.Dispose();
        base.Dispose();
    }

    /// <summary>Asks for what is done. When it has come, the next one follows.</summary>
    public void TakeFirst() => Server.Send(new CSManufactureItemChange { Id = ObjectId, Type = Take });

    /// <summary>The server has agreed to make another thing.</summary>
    public void Begin(int recipe) => Add(recipe, null);

    /// <summary>The server has handed out the oldest thing.</summary>
    public void HandOut(List<DItem> things)
    {
        var job = jobs[0];
        jobs.RemoveAt(0);
        foreach (var thing in things)
            SceneItemFlyToUI(thing.Id, thing.Num, Position + door, 0, false);
        SceneItemFlyToUI(GameConst.ExpItemSn, job.Recipe.HarvestExp, Position + door, StarDelay, false);
        if (HasDone)
            TakeFirst();
    }

    /// <summary>What is being made is done; what waits behind it begins earlier.</summary>
    public void Hurry()
    {
        var current = jobs.FindIndex(static job => !job.IsDone);
        if (current < 0)
            return;

        var left = jobs[current].Left;
        for (var i = current; i < jobs.Count; i++)
            jobs[i] = jobs[i] with { DoneAt = jobs[i].DoneAt - left };
    }

    public void Widen(int places, int nextPrice) => (Places, PlacePrice) = (places, nextPrice);

    /// <param name="left">Seconds until it is done; none for one that begins when the others are done.</param>
    private void Add(int recipe, float? left)
    {
        if (ConfManufacture.Get(recipe) is not { } made)
            return;

        var start = Math.Max(TimeUtil.RealtimeSinceStartup, jobs.Count > 0 ? jobs[^1].DoneAt : 0);
        jobs.Add(new Job(made, left is { } seconds ? TimeUtil.RealtimeSinceStartup + seconds : start + made.Time * 60));
    }
}
