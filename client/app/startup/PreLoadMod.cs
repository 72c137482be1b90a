using BrixEngine;
using Plotmere;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>Loads what every part of the game needs, one step after the other, and then lets the player in.</summary>
/// <remarks>A step whose answer does not come is named to the player, who can try again.</remarks>
public sealed class PreLoadMod : BrixModule
{
    private const float BarShare = 0.3f;
    private const float Patience = 30;
    private const string ShaderBundle = "shader.bundle";

    private static readonly string[] PreLoadUIArray =
        ["ui-zhongzhi.bundle", "ui-animation-cloud.bundle", "ui-commonoper.bundle", "ui-cangku.bundle", "ui-weiyang.bundle", "ui_atlas_common01.bundle"];

    private static readonly string[] PreLoadUIAssetArray = ["loading-kumo.png"];

    private readonly Queue<(string Name, Action Run)> loadingQueue = [];
    private (string Name, Action Run) step;
    private int loadingNum;
    private double deadline = double.MaxValue;

    /// <summary>Those that this edition has: to load them now only saves time later.</summary>
    private static IEnumerable<string> ScreenBundles =>
        PreLoadUIArray.Append(Events.Game.IsNeedPlayComic.SafeInvoke() ? "ui-comic.bundle" : "ui-main.bundle").Where(BrixRootCore.ResMgrImp.HasBundle);

    private static IProjectResource Resources => BrixRootCore.ResMgr;

    public override void OnStateChange()
    {
        base.OnStateChange();
        if (GameState.CurrentState == States.PRELOAD)
            StartPreload();
    }

    public override void Update()
    {
        base.Update();
        if (Time.UnscaledNow < deadline)
            return;

        deadline = double.MaxValue;
        D.error("The preload waits in vain for: {0}", step.Name);
        Alert.Show($"{LocaleMod.GetString("LoadingFailed")} ({step.Name})", Retry, true, "", "UI-Alert");
    }

    protected override bool EnableInCurrentState() => GameState.CurrentState == States.PRELOAD;

    private void StartPreload()
    {
        PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.Local_Res_PreLoad, PMLQ_DETAIL.begin, "");
        LoadingScreen.ShowLoading("");
        SetUpProgress();
        loadingQueue.Enqueue(("tables", LoadTables));
        loadingQueue.Enqueue(("map", LoadMap));
        loadingQueue.Enqueue(("screens", LoadScreens));
        loadingQueue.Enqueue(("pictures", LoadPictures));
        loadingQueue.Enqueue(("texts", LoadTexts));
        Next();
    }

    private void Next()
    {
        if (!loadingQueue.TryDequeue(out step))
        {
            Finish();
            return;
        }
        Run();
    }

    private void Run()
    {
        deadline = Time.UnscaledNow + Patience;
        step.Run();
    }

    private void Retry() => Run();

    /// <summary>Answers of an attempt that was given up count no more.</summary>
    private Action Expect(int answers)
    {
        var (mine, open) = (step, answers);
        loadingNum = answers;
        return () =>
        {
            if (mine != step || --open > 0)
                return;
            loadingNum = 0;
            deadline = double.MaxValue;
            Next();
        };
    }

    private void LoadTables()
    {
        var done = Expect(1);
        Resources.SetAssetBundlePersistent(GameConfig.GAME_CONF_BUNDLE_NAME);
        Resources.SetAssetBundlePersistent(ShaderBundle);
        Resources.PreloadBundle(ShaderBundle, null);
        Resources.PreloadBundle(GameConfig.GAME_CONF_BUNDLE_NAME, (_, _) => SQLiteLoad.LoadSQLite(_ =>
        {
            SetUpUtils.SystemSetUp();
            SetUpUtils.SetLanguage();
            SetUpProgress();
            Resources.GetString(GameConfig.ExcelE_LOCALE_FILE, static (name, text) => Events.Language.Parse.SafeInvoke(name, text ?? ""));
            done();
        }));
    }

    private void LoadMap()
    {
        var done = Expect(1);
        Resources.GetString(GameConfig.Game_MAP_Name, (_, text) =>
        {
            TiledMod.GetInstance().LoadMapByInfo(text ?? "");
            done();
        });
    }

    private void LoadScreens()
    {
        string[] bundles = [.. ScreenBundles];
        var done = Expect(bundles.Length);
        foreach (var bundle in bundles)
            Resources.PreloadBundle(bundle, (_, _) => done());
    }

    private void LoadPictures()
    {
        var done = Expect(PreLoadUIAssetArray.Length);
        foreach (var picture in PreLoadUIAssetArray)
            Resources.GetAsset(picture, (name, asset) =>
            {
                // Only its bundle shall be there.
                Resources.ReleaseAsset(name, asset);
                done();
            });
    }

    private void LoadTexts()
    {
        var done = Expect(2);
        Resources.GetString(GameConfig.GAME_LOCALE_FILE, (_, text) =>
        {
            LocaleMod.AddLanguageResource(text ?? "", '=');
            done();
        });
        Resources.GetString(GameConfig.GAME_TEMPLATE_TEXT_CONTENT, (_, text) =>
        {
            TemplateTextMod.Instance.ParseKeyText(text ?? "", '\t');
            done();
        });
    }

    private static void SetUpProgress()
    {
        LoadingScreen.SetProgressParam(BarShare, 0);
        Resources.SetProgress([GameConfig.GAME_CONF_BUNDLE_NAME, .. ScreenBundles], [GameConfig.Game_MAP_Name, GameConfig.GAME_LOCALE_FILE], LoadingScreen.SetProgress, null);
    }

    private static void Finish()
    {
        PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.Local_Res_PreLoad, PMLQ_DETAIL.end, "");
        FirstRun.Mark("firstPreloadEnd", "");
        Log.Info("End PreLoadMod, will enter Stage Login");
        GameState.EnterState(States.NORMAL);
    }
}
