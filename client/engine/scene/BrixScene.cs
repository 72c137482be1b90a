using Stage;

namespace BrixEngine.Implement;

/// <summary>Loads a level with its path data, enters it, and leaves it.</summary>
public abstract partial class BrixScene : BrixBaseScene
{
    private const string TerrainName = "terrain";

    /// <summary>The parts of the level that have been asked for and have not come.</summary>
    private int _dyTotalCount;
    private bool isReady = true;
    private string? awaitedNavmesh;

    protected BrixScene() => Paths = AddComponent<DetourMgr>();

    /// <summary>The object of that name in the level; none between levels.</summary>
    public SceneObject? Terrain { get; private set; }

    public Action? OnEnterScene { get; set; }

    public Action? OnDynamicLoadedOk { get; set; }

    public Action? OnLeaveScene { get; set; }

    protected DetourMgr Paths { get; }

    private static BrixLog EngineLog => Logger.GetFile(LogFile.Global);

    public virtual void LoadScene(string name, bool withDetour, bool clearRes)
    {
        if (clearRes)
            OnLeave();

        if (withDetour)
            Create(name, $"navmesh_{name}.bytes");
        else
            Create(name);
    }

    public void Create(string name) => Create(name, navmesh: null);

    /// <summary>Asks for both; either may come first.</summary>
    public void Create(string name, string? navmesh)
    {
        awaitedNavmesh = navmesh;
        if (navmesh is not null)
            BrixRootCore.ResMgr.GetAsset(navmesh, OnNavmeshLoaded);

        BrixRootCore.ResMgr.GetScene(name, null, LoadPriority.MostPrior);
    }

    /// <summary>A loaded scene has replaced the one before.</summary>
    public override void OnEnter()
    {
        Terrain = SceneObject.Find(TerrainName);
        if (Terrain is null)
        {
            EngineLog.LogWarning("can not find terrain");
            return;
        }

        // Entering counts as a part itself: those that come at once must not make the level ready before it is entered.
        (_dyTotalCount, isReady) = (1, false);
        base.OnEnter();
        ApplyQuality();
        Terrain.GetInChildren<AudioListener>()?.Enabled = false;
        OnEnterScene?.Invoke();
        if (Terrain?.GetInChildren<DynamicLinkedArea>() is not null)
            DynamicLinkedArea.RigisterActions(
                LoadLinkedPart,
                BrixRootCore.ResMgrImp.OnAdditiveLevelLoaded,
                BrixRootCore.ResMgrImp.UnLoadAdditiveScene,
                NotifyLoadDynamicFinished);

        if (_dyTotalCount > 1)
            Log.Info("enter level but delay enter scene");
        else if (OnDynamicLoadedOk is not null)
            Log.Info("enter level direct and call OnDynamicLoadedOk");

        NotifyLoadDynamicFinished();
    }

    public override void OnLeave()
    {
        base.OnLeave();
        OnLeaveScene?.Invoke();
        BrixRootCore.ResMgr.OnLeaveScene();
        BrixEntityAct.ClearPool();
        DeInit();
    }

    public void leaveScene() => OnLeave();

    /// <summary>Has no effect: the streamer of big terrains looks for its terrain itself.</summary>
    public void terrainXCheck()
    {
    }

    /// <summary>Forgets the level: what comes for it from now on is not wanted.</summary>
    public void DeInit()
    {
        (Terrain, awaitedNavmesh, isReady) = (null, null, true);
        Paths.UnLoad();
    }

    /// <summary>Makes <see cref="OnDynamicLoadedOk"/> wait for one more <see cref="NotifyLoadDynamicFinished"/>.</summary>
    public void ExpectDynamicPart() => _dyTotalCount++;

    /// <summary>A streamed part has come. With the last one the level is ready, once.</summary>
    public void NotifyLoadDynamicFinished()
    {
        if (--_dyTotalCount > 0 || isReady)
            return;

        isReady = true;
        OnDynamicLoadedOk?.Invoke();
    }

    public void OnNavmeshLoaded(string name, StageObject? asset)
    {
        if (name == awaitedNavmesh)
        {
            if (asset is TextAsset data)
                _initTerrain(data.Bytes, name);
            else
                EngineLog.LogError("asset is null : " + name);
        }

        BrixRootCore.ResMgr.ReleaseAsset(name, asset);
    }

    /// <summary>Every level gets the quality that the player has chosen.</summary>
    private static void ApplyQuality()
    {
        var quality = BrixRoot.BrixQualityMgr;
        switch (quality.CurQualityType)
        {
            case QualityType.Height:
                quality.HeightQuality();
                quality.SetLODQuality(TerrainXQualityLevel.High);
                break;
            case QualityType.Mid:
                quality.MidQuality();
                quality.SetLODQuality(TerrainXQualityLevel.Mid);
                break;
            default:
                quality.LowQuality();
                quality.SetLODQuality(TerrainXQualityLevel.Low);
                break;
        }
    }

    /// <summary>A level waits only for the parts that its hero's place has asked for, and no longer for one that cannot be had.</summary>
    private void LoadLinkedPart(string name, Action done)
    {
        var (resources, scene) = (BrixRootCore.ResMgr, name + AssetKinds.Scene);
        var isListed = resources.HasAsset(scene);
        if (isListed)
            ExpectDynamicPart();

        resources.GetAdditiveScene(name, done, LoadPriority.MostPrior);
        if (isListed)
            resources.PreloadBundle(scene, OnBundle, LoadPriority.MostPrior, dependencyResource: true);

        // The scene's own request is not answered without its bundle.
        void OnBundle(string bundleName, Bundle? bundle)
        {
            if (bundle is null)
                done();
        }
    }

    private void _initTerrain(byte[] navmesh, string fileName) => Paths.LoadNavMesh(navmesh, fileName);
}
