/*
 * Brings the game from its first frame to the preload as a chain of callbacks, each link starting
 * the next. OnStart launches startInit, which reads the config and starts the SDK;
 * Config.OnChannnelId then leads to OnSdkInited, the resource config from the server, initEngine
 * and InitDynamicDLL. OnGetDLL opens the scripts and loads them into AppDomain, and
 * OnEngineReadySub starts them and the modules before it enters PRELOAD. Where the scripts are
 * missing or refused, the chain stops and the loading screen tells the player. The last methods
 * answer the Functions.Net events for a return to the login, another account or another role.
 */
using System.Collections;
using System.Security.Cryptography;
using BrixEngine;
using BrixGame.Events;
using Stage;
using Utils;

namespace BrixGame;

public sealed partial class Main
{
    private const string Scripts = "Farm.dll.bytes";
    private const string ScriptKey = "config/scripts.key";
    private const int MB = 1 << 20;

    /// <summary>Seconds without a single byte after which a download begins anew.</summary>
    private const int ServerPatience = 10;

    /// <summary>How many bundles are opened at once when all of them are on this device: each takes a few frames, however small it is.</summary>
    private const int LocalLoads = 8;

    /// <summary>Whether the scripts are loaded at once: for scenes in which the engine runs already.</summary>
    public bool BootByDll;

    protected override void OnStart()
    {
        Inst = this;
        D.InitLogCallback();
        // The UI root has to be the first child of this object: it is picked by position, not by
        // name.
        var uiRoot = SceneObject.Transform.Child(0).SceneObject;
        uiRoot.SetActive(true);
        uiRoot.Transform.SetParent(null);
        FrameMgr.Instance.ResetUIRootForScreen(uiRoot);
        Time.TargetFrameRate = GameConst.TargetFrameRate;

        StartRoutine(startInit());
        Functions.Net.ReturnToLogin += reconnectGame;
        Functions.Net.SwitchAccount += switchAccount;
        Functions.Net.SelectRole += selectRole;
        Common.InitEngine += initEngine;
        Screen.MinimizedChanged += OnPause;
        Screen.FocusChanged += OnFocus;
    }

    private IEnumerator startInit()
    {
        yield return Wait.EndOfFrame;
        using var config = WWWUtil.CreateWWW(GameConfig.CONFIG_FILE, inStream: true);
        yield return config;
        SetUpUtils.ReadBuiltInTexts();
        SDKUtils.CheckIsEnabledVelmoraDebugLog();
        // A config that could not be read counts as an empty one, so the startup goes on either
        // way.
        GameConfig.ParseConfig(config.Error is null ? config.Text : "");
        // Has to follow the parse, so that the launch option has the last word. No port, 0 or a
        // negative one leaves what the config gave.
        if (LaunchOptions.Current.GamePort is > 0 and var port)
            GameConfig.serverPort = port;
        GameState.EnterState(States.INIT);
        CheckAndUpdate();
    }

    private void CheckAndUpdate()
    {
        // Until now OnUpdate returned at once. From here on it runs NextFrameQueue, while the
        // modules still wait for _modMgr, which OnEngineReadySub sets.
        isTicking = true;
        initSdk();
    }

    private void initSdk()
    {
        SDKMod.Instance.Start();
        RemoteConfig.ApplyOverrideFile();
        // Subscribed before Init, so that an id that arrives during that call is not missed.
        Config.OnChannnelId += OnSdkInited;
        PlatformSDK.Instance.Init(GameConfig.SERVER_FOLDER);
        PlatformSDK.Instance.SetIsSynVolume(true);
        LocalNotifyMod.ClearNotify();
    }

    private void OnSdkInited()
    {
        // Detached first, so that a second channel id does not run this part of the startup again.
        Config.OnChannnelId -= OnSdkInited;
        PlatformAgent.Init();
        FirstRun.Mark("firstStartup", "firstStartup", "初次启动", "begin", "end");
        EngineDelegateCore.OnShowUpdateAlert += ShowUpdateAlert;
        EngineDelegateCore.StratOrEndDownload += OnStratOrEndDownload;
        EngineDelegateCore.NetWorkDownWWWError += NetWorkDownWWWError;
        EngineDelegateCore.NetWorkError += OnNetWorkError;

        PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.Check_Res_Update, PMLQ_DETAIL.begin, "");
        RemoteConfig.GetResConfigFromWebServer(
            () =>
            {
                initEngine();
                Common.NextFrameExecute += static () => PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.Check_Res_Update, PMLQ_DETAIL.end, "");
            },
            error =>
            {
                // A failed request does not end the startup: the game goes on with what it has,
                // and InitDynamicDLL speaks up if the scripts are not there.
                PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.Check_Res_Update, PMLQ_DETAIL.fail, error);
                initEngine();
            });
    }

    private void initEngine()
    {
        // It starts once, whoever asks.
        Common.InitEngine -= initEngine;
        EngineDelegateCore.DefaultMoveSpeed = 5;
        EngineDelegateCore.TemplateUnInstantiateRule += unInstantiateRule;
        FirstRun.Mark("firstUpdateBegin", "firstUpdate", "初次资源更新", "begin");
        // Removing before adding keeps a single subscription, however often this runs; removing a
        // handler that is not attached does nothing.
        EngineDelegateCore.OnUpdateResource -= onUpdateRes;
        EngineDelegateCore.OnUpdateResource += onUpdateRes;
        if (BootByDll)
            InitDynamicDLL();
        else
            BrixRoot.Start(SceneObject, OnEngineReady, false);
        BrixRootCore.ResMgr.LoadMaxTime = ServerPatience;
        // LoadingScreen.Inst may still be null until this has run, so ShowTrouble and
        // ShowUpdateAlert put themselves off to the next frame when they come too early.
        Common.NextFrameExecute += initLoading;
    }

    /// <summary>The loading screen is there before any bundle: the first scene holds it ready.</summary>
    private static void initLoading()
    {
        var prepared = SceneObject.Find("TempObject");
        if (!prepared)
            return;

        // Has to come before ShowLoading, which asks for the screen under the same name. A child
        // that is not there is passed over.
        foreach (var name in (string[])[LoadingScreen.Template, "UI-HeadUIPanel"])
            if (prepared!.Child(name) is { } screen)
                BrixRootCore.ResMgr.RegisterAsset(name, screen);
        prepared!.SetActive(false);
        // The registered screens are children of this object, so it has to outlive the first
        // scene.
        prepared.KeepAcrossScenes();
        Destroy(SceneObject.Find("TempCamera"));
        LoadingScreen.ShowLoading("");
    }

    private void OnEngineReady() => InitDynamicDLL();

    private void InitDynamicDLL()
    {
        if (BrixRootCore.ResMgr.HasAsset(Scripts))
            BrixRootCore.ResMgr.GetAsset(Scripts, OnGetDLL, LoadPriority.MostPrior);
        else
            // The servers did not answer, and what came with the game is not all of it.
            TellTrouble("ServersAway", "The village cannot be reached. Please check your connection.", AskServersAgain);
    }

    /// <summary>
    /// Success looks for the resources anew and reaches InitDynamicDLL through OnEngineReady;
    /// failure goes there directly. Either way HasAsset decides again, so the player is asked until
    /// the scripts can be found.
    /// </summary>
    private void AskServersAgain() =>
        RemoteConfig.GetResConfigFromWebServer(() => BrixRootCore.FindResources(OnEngineReady), _ => InitDynamicDLL());

    private void OnGetDLL(string name, StageObject? asset)
    {
        try
        {
            // A null asset, or one that is not a TextAsset, ends in the catch below too, since
            // FileNotFoundException is an IOException.
            var sealedScripts = (asset as TextAsset)?.Bytes ?? throw new FileNotFoundException("the scripts are missing");
            BrixRootCore.ResMgr.ReleaseAsset(name, asset);
            // What was downloaded runs only if this game's makers have signed it.
            var scripts = SignedAssembly.Open(sealedScripts, File.ReadAllText(Path.Combine(Folders.Packaged, ScriptKey)));
            // Reached only when Open has not thrown, so refused scripts leave AppDomain as it was.
            AppDomain = new ScriptDomain();
            AppDomain.LoadAssembly(scripts);
        }
        catch (Exception e) when (e is CryptographicException or IOException or BadImageFormatException or FormatException)
        {
            RefuseScripts(e);
            return;
        }
        // Relies on AppDomain being set and loaded, hence the return in the catch.
        OnEngineReadySub();
    }

    /// <summary>Makes the scripts ready to run, and answers whether they are. If not, the player has been told.</summary>
    private static bool SetUpScriptHost(ScriptDomain domain)
    {
        try
        {
            InitScriptRuntime(domain);
            domain.RegisterBindings();
            UILogicFact.InitializeScriptRuntime(domain);
            MsgHandler.FindScriptMethod = domain.Find;
            return true;
        }
        catch (Exception e)
        {
            // Whatever it is: without a word the loading screen would stay for good.
            RefuseScripts(e);
            return false;
        }
    }

    /// <summary>
    /// The reason goes to the log only. The player gets a general text, with Quit as the one
    /// answer.
    /// </summary>
    private static void RefuseScripts(Exception reason)
    {
        D.warn("The scripts cannot run: {0}", reason.Message);
        TellEnd("ScriptsRefused", "The game's files are damaged. Please start the game again.");
    }

    private void OnEngineReadySub()
    {
        var resources = BrixRootCore.ResMgr;
        resources.UseAssetBundleLoadFromFile = true;
        FirstRun.Mark("firstUpdateEnd", "firstUpdate", "初次资源更新", "end");
        ResConfig.GotAssetAction = resources.GetAsset;
        // For example, a MemorySize of 2000 falls into the middle band: 38 * 1048576 = 39845888
        // bytes.
        resources.SetPreferedCacheSize(CacheSize(Device.MemorySize));
        resources.ScenePoolCount = 0;

        if (!SetUpScriptHost(AppDomain!))
            return;

        _modMgr = ModuleMgr.Inst;
        try
        {
            // Runs before CreateModules, so that modules which the scripts add to _modMgr are
            // ticked ahead of the game's own.
            AppDomain!.Find("BrixGame.FarmGame", "Initialize", 1)([_modMgr]);
        }
        catch (Exception e)
        {
            // Without its scripts nobody can log in: the player must know.
            D.error("The scripts failed to start: {0}", e);
            TellEnd("ScriptsFailed", "The game could not start. Please try again later.");
        }

        PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.CUSTOM_EVENT, "CreateModules", "Start");
        // PreLoadMod is among these and begins on the change to PRELOAD, so they have to be added
        // and started before gotoPreload.
        ModuleFact.CreateModules(_modMgr);
        _modMgr.Start();
        PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.CUSTOM_EVENT, "CreateModules", "End");

        if (Device.MemorySize < 800)
            Alert.Show(LocaleMod.GetTextOr("DeviceTooSmall", "您的手机配置过低，无法进行游戏。"), QuitGame, hideAlert1: true);
        resources.SetLowAsyncLoadPriority(false);
        resources.MaxLoaderCount = LocalLoads;
        resources.MaximalInstantiationPerFrame = 2;
        gotoPreload();
        PlatformSDK.Instance.GetDeviceInfo();
        PlatformSDK.Instance.GetServiceCode("");
        Tiled.Utils.D.OnLogInfo += D.log;
        Tiled.Utils.D.OnLogWarn += D.warn;
        Tiled.Utils.D.OnLogError += D.error;
    }

    private static void gotoPreload()
    {
        FirstRun.Mark("firstPreloadBegin", "firstPreload", "初次预加载资源", "begin");
        GameState.EnterState(States.PRELOAD);
    }

    /// <summary>How much content stays loaded, in bytes.</summary>
    internal static int CacheSize(int memory) => memory switch
    {
        >= 2500 => 45 * MB,
        >= 1500 => 38 * MB,
        _ => 20 * MB,
    };

    private static bool unInstantiateRule(SceneObject template) => template.Get<ImageFont>() is not null;

    /// <summary>
    /// At the login already, there is no other state to go to, so RestartLogin is raised instead.
    /// </summary>
    private static void reconnectGame()
    {
        GameSoundMod.StopBGM();
        clearAll();
        if (GameState.CurrentState == States.LOGIN)
            Functions.Net.RestartLogin.SafeInvoke();
        else
            GameState.EnterState(States.LOGIN);
        Functions.Net.Disconnect.SafeInvoke();
    }

    private static void clearAll()
    {
        FrameMgr.Instance.HideAllFrames(false);
        InputManager.Inst.SetMainJoyStickVisible(false);
    }

    private static void switchAccount()
    {
        clearAll();
        GameState.EnterState(States.SWITCHACCOUNT);
    }

    /// <summary>
    /// ReturnToLogin also runs reconnectGame, subscribed in OnStart, which clears the screen and
    /// goes to the login.
    /// </summary>
    private static void selectRole()
    {
        Functions.Net.ReturnToLogin.SafeInvoke();
        Functions.Net.Disconnect.SafeInvoke();
        isSelectRole = true;
    }
}
