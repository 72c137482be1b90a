using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>A short timeline of effects, sounds and movements of an entity, read from an act file.</summary>
/// <remarks>The steps of an act that has ended wait in the pool of its name, so that the file is read once.</remarks>
public sealed class BrixEntityAct : BrixEntityComponent, IBrixEntityAct
{
    private const int PoolSize = 30;

    /// <summary>Steps later than this load their assets when the act is built; for earlier ones it is not worth it.</summary>
    public static float PreLoadTime = 0.2f;

    private static readonly Dictionary<string, MemoryPool<BrixEntityAct>> pools = [];

    /// <summary>The kinds of steps to leave out.</summary>
    public ActType TypeFilters = ActType.AnimationQueue | ActType.ActorVisible;

    public float ActSpeed = 1;

    /// <summary>Whether the steps of time 0 trigger within the call that plays, instead of in the next frame.</summary>
    public bool ImmediatelyRun;

    /// <summary>Whether early steps load ahead too.</summary>
    public bool IsNotCheckPreLoad;

    private ActFile? file;
    private bool isBuilt;
    private bool isRunning;
    private bool waitForOneFrame;

    /// <summary>Counts starts and stops: a step's listeners may bring either about in the middle of a frame.</summary>
    private int playing;

    public float LiftTime { get; set; } = 3;

    /// <summary>The act's clock in seconds.</summary>
    public float LocalTime { get; set; }

    /// <summary>The name of its file and of its pool.</summary>
    public string ActName { get; set; } = "";

    public List<Entity?> TargetList { get; } = [];

    public Vector3 TargetPos { get; set; }

    /// <summary>Seconds in which animations fade in; below 0 each step has its own.</summary>
    public float FadeToLenth { get; set; } = -10;

    /// <summary>Whether the actor stands again after the act's animations.</summary>
    public bool BackToStand { get; set; } = true;

    /// <summary>Called once, when the act has been built without playing.</summary>
    public Action<string>? PreLoadActCallBack { get; set; }

    public List<BrixActComponent> ListComponent { get; private set; } = [];

    public float DistanceTowardsCamera { get; set; }

    public bool ForceLowQuality { get; set; }

    public float AudioVolumeMultiplier { get; set; } = 1;

    /// <summary>The first target, if there is one that has not ended.</summary>
    public Entity? MainTarget => TargetList is [{ IsDestroyed: false } target, ..] ? target : null;

    private bool IsEntityLoaded => Entity is { ResStatus: ResStatus.OK };

    /// <summary>An idle act of that name, or a new one without a name.</summary>
    public static BrixEntityAct GetActInstance(string name) => pools.GetValueOrDefault(name)?.Alloc() ?? new BrixEntityAct();

    public static void ClearPool() => pools.Clear();

    /// <summary>Reads the act's file and plays it.</summary>
    public void LoadAndPlay()
    {
        LifeOver = isBuilt = false;
        Enable = true;
        BrixRootCore.ResMgr.GetString(ActName, (name, text) =>
        {
            if (!IsFound(name, text) || LifeOver)
                return;

            var isPaused = !Enable;
            Clone(text!, isPlay: true);
            if (isPaused)
                Pause();
        });
    }

    /// <summary>Reads the act's file, loads what it needs and leaves it in its pool. The callback gets its name; a missing file calls nobody.</summary>
    public void LoadWithNotPlay(Action<string>? callback)
    {
        PreLoadActCallBack = callback;
        BrixRootCore.ResMgr.GetString(ActName, (name, text) =>
        {
            if (!IsFound(name, text))
                return;

            Clone(text!, isPlay: false);
            PreLoadMyBundle();
            OnDestroy();
            (var done, PreLoadActCallBack) = (PreLoadActCallBack, null);
            done?.Invoke(name);
        });
    }

    /// <summary>Builds the act from the text of a file.</summary>
    public void Clone(string text, bool isPlay)
    {
        EndSteps();
        var faults = new List<string>();
        file = ActFile.Read(text, faults);
        faults.ForEach(fault => Log.Error($"Parse ACT Error:{ActName}: {fault}"));
        isBuilt = faults.Count == 0;
        ActName = file.ActName ?? ActName;
        file.ApplyTo(this);

        ListComponent = [];
        foreach (var step in (file.ListComponent ?? []).OrderBy(SortACT))
            AddComponent(step!);

        TellMissingAssets();
        PreLoad();
        if (isPlay)
            play();
    }

    /// <summary>Starts the act from its beginning. What its file says holds over the caller's options, each time as the first.</summary>
    public void play()
    {
        if (isRunning)
            EndSteps();

        file?.ApplyTo(this);
        (LifeOver, waitForOneFrame, LocalTime) = (false, false, 0);
        Start();
        Enable = true;
        if (ImmediatelyRun && IsEntityLoaded)
            RunSteps(triggerOnly: true);
    }

    public override void Start()
    {
        playing++;
        isRunning = true;
        foreach (var step in ListComponent)
            step.Start();

        setFilters();
    }

    public override void Update()
    {
        // The frame in which the entity arrives is a long one, and would swallow the act's beginning.
        if (!IsEntityLoaded || waitForOneFrame)
        {
            waitForOneFrame = !IsEntityLoaded;
            return;
        }

        LocalTime += BrixRootCore.RealTime.DeltaTime * ActSpeed * Time.Scale;
        RunSteps(triggerOnly: false);
        if (!Enable || LiftTime <= 0 || LocalTime <= LiftTime)
            return;

        Stop();
        // A tool plays the same act again and again, so it stays on its entity.
        if (BrixRootCore.IsEditor)
            LifeOver = false;
    }

    public void Stop()
    {
        (Enable, LifeOver) = (false, true);
        EndSteps();
        ClearTarget();
    }

    public void Pause()
    {
        Enable = false;
        foreach (var step in ListComponent)
            step.Pause();
    }

    public void Restart()
    {
        Enable = true;
        foreach (var step in ListComponent)
            step.Restart();
    }

    /// <summary>Stops the act and leaves its steps in the pool; not those of one that could not be built, whose file is read again.</summary>
    public override void OnDestroy()
    {
        Stop();
        LocalTime = 0;
        if (!isBuilt)
            return;

        if (!pools.TryGetValue(ActName, out var pool))
            pools[ActName] = pool = new MemoryPool<BrixEntityAct>(PoolSize);

        // Who played this act may hold it for longer: the next player gets another, with the usual options.
        var next = new BrixEntityAct { ActName = ActName, file = file, isBuilt = true };
        ListComponent.ForEach(next.AddComponent);
        (isBuilt, ListComponent) = (false, []);
        pool.Free(next);
    }

    public void AddTarget(IEntity? ent)
    {
        if (!TargetList.Contains(ent as Entity))
            TargetList.Add(ent as Entity);
    }

    public void ClearTarget() => TargetList.Clear();

    public void AddComponent(BrixActComponent step)
    {
        step.EntityAct = this;
        ListComponent.Add(step);
    }

    public BrixActComponent GetComponent(int index) => ListComponent[index];

    public T[] GetComponent<T>()
        where T : BrixActComponent => [.. ListComponent.OfType<T>()];

    public int GetComponentCount() => ListComponent.Count;

    public void DelComponent(int index) => ListComponent.RemoveAt(index);

    /// <summary>Switches all steps of a kind.</summary>
    public void EnableAct<T>(bool enable)
        where T : BrixActComponent => Array.ForEach(GetComponent<T>(), step => step.Enable = enable);

    public void GetResAsset(HashSet<string> assets) => ListComponent.ForEach(step => step.GetResAsset(assets));

    public void GetRes(HashSet<string> bundles) => ListComponent.ForEach(step => step.GetRes(bundles));

    /// <summary>Begins to load what all steps need.</summary>
    public void PreLoadMyBundle()
    {
        IsNotCheckPreLoad = true;
        var assets = new HashSet<string>();
        GetResAsset(assets);
        foreach (var asset in assets)
            BrixRootCore.ResMgr.PreloadBundle(asset, null);

        PreLoad();
    }

    private static bool IsFound(string name, string? text)
    {
        if (text is null)
            Log.Error(name + " not find");

        return text is not null;
    }

    /// <summary>The actor turns before anything else of the same frame aims from him.</summary>
    private static int SortACT(BrixActComponent? step) => step!.ActType == ActType.TurnToTarget ? 0 : 1;

    private void TellMissingAssets()
    {
        var assets = new HashSet<string>();
        ListComponent.ForEach(step => step.GetNamedAssets(assets));
        foreach (var asset in assets.Where(static asset => !BrixRootCore.ResMgr.HasAsset(asset)))
            Log.Error($"{ActName}: there is no asset \"{asset}\"");
    }

    private void PreLoad()
    {
        foreach (var step in ListComponent)
        {
            if (IsNotCheckPreLoad || step.TriggerTime > PreLoadTime)
                step.PreLoad();
        }
    }

    private void setFilters()
    {
        foreach (var step in ListComponent)
            step.IsIgored = (step.ActType & TypeFilters) != 0;
    }

    private void RunSteps(bool triggerOnly)
    {
        var thisPlaying = playing;
        for (var i = 0; i < ListComponent.Count && Enable && playing == thisPlaying; i++)
        {
            var step = ListComponent[i];
            step.LocalTime = LocalTime;
            step.CheckTrigger();
            if (triggerOnly)
                continue;

            if (step.Enable)
                step.Update();

            if (step.LifeOver)
                step.OnDestroy();
        }
    }

    /// <summary>The last step first: where two have changed the same thing, the earlier one knows how it was.</summary>
    private void EndSteps()
    {
        playing++;
        isRunning = false;
        for (var i = ListComponent.Count - 1; i >= 0; i--)
            ListComponent[i].OnDestroy();
    }
}
