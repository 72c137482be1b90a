using BrixEngine.Implement;
using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>The engine's root, by which the game reaches all of its services: those of the core, the scene, its camera and the quality levels.</summary>
[ForScripts]
public sealed class BrixRoot : BrixRootCore
{
    public static IBrixGameScene Scene => SceneImp;

    public static BrixGameScene SceneImp { get; internal set; } = null!;

    public static IBrixCamera BrixCamera => SceneImp.Camera;

    public static IBrixQualityMgr BrixQualityMgr { get; internal set; } = null!;

    /// <summary>Starts the engine on an object that carries it from now on.</summary>
    /// <param name="onReady">Called once, when it is known what resources there are, with all updates there.</param>
    public static new void Start(SceneObject context, Action? onReady, bool bEditor)
    {
        InitJsonTypeCache();
        Start<BrixRoot>(context, onReady, bEditor);
        ResMgrImp.DoPreLoadActAsset = PreLoadActAsset;
    }

    /// <summary>Tells the reader of act files which classes they may name.</summary>
    public static void InitJsonTypeCache() => ActFile.RegisterTypes();

    /// <summary>Loads what an act needs, so that it can begin without delay, and calls back with its name.</summary>
    public static void PreLoadActAsset(string name, Action<string>? callBack)
    {
        if (string.IsNullOrEmpty(name))
        {
            Log.Error("预加载的动作名称为空");
            return;
        }

        var act = BrixEntityAct.GetActInstance(name);
        if (act.ActName != name)
        {
            act.ActName = name;
            act.LoadWithNotPlay(callBack);
            return;
        }

        act.PreLoadMyBundle();
        act.OnDestroy();
        callBack?.Invoke(name);
    }

    protected override void Init()
    {
        base.Init();
        SceneImp = new BrixGameScene();
        BrixQualityMgr = new BrixQualityMgr();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        SceneImp.Update();
        SceneImp.Camera.Update();
    }

    protected override void OnSceneLoaded()
    {
        SceneImp.Camera.EnterScene();
        SceneImp.OnEnter();
    }

    protected override void OnDestroy()
    {
        SceneImp.DeInit();
        base.OnDestroy();
    }
}
