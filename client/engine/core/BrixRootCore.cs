using BrixEngine.Implement;
using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>The root of the engine's services that need no scene: resources, clock, sounds and logs. It ticks them once a frame.</summary>
[FrameOrder(-90)]
[ForScripts]
public class BrixRootCore : Behaviour
{
    private static BrixRootCore? _mSystem;
    private static Realtime _realTime = new();

    private Action? _onEngineReady;

    /// <summary>Frames since the start.</summary>
    public static long FrameNum { get; set; }

    /// <summary>The door to all packaged content.</summary>
    public static IProjectResource ResMgr { get => field ?? ResMgrImp; internal set; }

    public static ProjectResource ResMgrImp { get; internal set; } = null!;

    public static IRealtime RealTime => _realTime;

    public static IBrixAudioMgr BrixAudioMgr { get => field ?? BrixAudioMgrImp; internal set; }

    public static BrixAudioMgr BrixAudioMgrImp { get; private set; } = null!;

    /// <summary>Whether a tool runs the engine, with resources of its own.</summary>
    public static bool IsEditor { get; private set; }

    public static bool IsRunning => _mSystem is not null;

    /// <summary>The object that carries the engine and lives as long as it.</summary>
    public static SceneObject Context { get; private set; } = null!;

    public static IBrixLog GetLogger(string logname) => Logger.GetFile(logname);

    /// <summary>Starts the engine without a scene of its own.</summary>
    /// <param name="onReady">Called once, when it is known what resources there are, with all updates there.</param>
    public static void Start(SceneObject context, Action? onReady, bool bEditor) => Start<BrixRootCore>(context, onReady, bEditor);

    protected static T Start<T>(SceneObject context, Action? onReady, bool bEditor)
        where T : BrixRootCore, new()
    {
        JsonUtil.InitJson();
        context.KeepAcrossScenes();
        context.GetOrAdd<AudioListener>();
        (Context, IsEditor) = (context, bEditor);

        var root = context.Add<T>();
        _mSystem = root;
        root._onEngineReady = onReady;
        root.Init();
        return root;
    }

    /// <summary>Finds out anew what resources there are, after the settings have changed.</summary>
    /// <param name="onReady">Called once, when that is known, with all updates there.</param>
    public static void FindResources(Action onReady)
    {
        ResMgrImp.Start();
        _mSystem!._onEngineReady = onReady;
    }

    protected virtual void Init()
    {
        FrameNum = 0;
        Logger.Start(bLogToFile: false);
        if (!IsEditor)
            ResMgrImp = new ProjectResource();

        ResMgrImp.Start();
        _realTime = new Realtime();
        _realTime.Start();
        BrixAudioMgrImp = new BrixAudioMgr();
        Scenes.Loaded += TellSceneLoaded;
    }

    protected override void OnUpdate()
    {
        FrameNum++;
        _realTime.Update();
        ResMgrImp.Update();
        if (_onEngineReady is { } ready && ResMgrImp.IsReady)
        {
            _onEngineReady = null;
            ready();
        }

        BrixAudioMgrImp.Update();
    }

    /// <summary>A scene has replaced the others.</summary>
    protected virtual void OnSceneLoaded()
    {
    }

    protected override void OnDestroy()
    {
        Scenes.Loaded -= TellSceneLoaded;
        Logger.Shutdown();
        (_mSystem, IsEditor) = (null, false);
    }

    private void TellSceneLoaded(Scene scene, SceneLoadMode mode)
    {
        if (mode == SceneLoadMode.Single)
            OnSceneLoaded();
    }
}
