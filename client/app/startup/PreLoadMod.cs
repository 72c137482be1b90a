using BrixEngine;
using Plotmere;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>Loads what every part of the game needs, one step after the other, and then lets the player in.</summary>
/// <remarks>A step that fails, or whose answer does not come, is named to the player, who can try again.</remarks>
public sealed class PreLoadMod : BrixModule
{
    /// <summary>The part of the bar up to the login.</summary>
    private const float BarShare = 0.3f;

    /// <summary>Seconds for which a step may take.</summary>
    private const float Patience = 30;

    private const string ShaderBundle = "shader.bundle";

    private static readonly string[] PreLoadUIArray =
        ["ui-zhongzhi.bundle", "ui-animation-cloud.bundle", "ui-commonoper.bundle", "ui-cangku.bundle", "ui-weiyang.bundle", "ui_atlas_common01.bundle"];

    private static readonly string[] PreLoadUIAssetArray = ["loading-kumo.png"];

    private readonly Queue<(string Name, Action Run)> loadingQueue = [];
    private (string Name, Action Run) step;
    private int loadingNum;

    /// <summary>Answers to an attempt that was given up count no more.</summary>
    private int attempt;

    private double deadline = double.MaxValue;

    private static IEnumerable<string> ScreenBundles =>
        Events.Game.IsNeedPlayComic.SafeInvoke() ? [.. PreLoadUIArray, "ui-comic.bundle"] : PreLoadUIArray;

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
        if (Time.UnscaledNow > deadline)
            Fail("there is no answer");
    }

    protected override bool EnableInCurrentState() => GameState.CurrentState == States.PRELOAD;

    private void StartPreload()
    {
        PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.Local_Res_PreLoad, PMLQ_DETAIL.begin, "");
        loadingQueue.Enqueue(("tables", LoadTables));
        loadingQueue.Enqueue(("map", LoadMap));
        loadingQueue.Enqueue(("screens", LoadScreens));
        loadingQueue.Enqueue(("pictures", LoadPictures));
        loadingQueue.Enqueue(("texts", LoadTexts));
        LoadingScreen.ShowLoading("");
        SetUpProgress();
        PlatformSDK.Instance.CrashReport.PrintLog("Start PreLoadMod");
        Next();
    }

    private void Next()
    {
        if (loadingQueue.TryDequeue(out step))
            Run();
        else
            Finish();
    }

    private void Run()
    {
        attempt++;
        deadline = Time.UnscaledNow + Patience;
        step.Run();
    }

    /// <summary>Names the step to the player; the others wait until it has succeeded.</summary>
    private void Fail(string reason)
    {
        attempt++;
        deadline = double.MaxValue;
        D.error("The game cannot load its {0}: {1}", step.Name, reason);
        LoadingScreen.ShowTrouble(
            LocaleMod.GetTextOr("LoadingFailed", "The game cannot load its {0}.", step.Name), LocaleMod.GetTextOr("TryAgain", "Try again"), Run);
    }

    /// <summary>Prepares the step for a number of answers. What comes back takes each of them: whether it is good, and what to do with it.</summary>
    private Action<bool, Action?> Expect(int answers)
    {
        var mine = attempt;
        loadingNum = answers;
        return (isGood, use) =>
        {
            if (mine != attempt)
                return;

            try
            {
                if (!isGood)
                    throw new InvalidDataException("it is missing or damaged");
                use?.Invoke();
            }
            catch (Exception e)
            {
                Fail(e.Message);
                return;
            }

            if (--loadingNum > 0)
                return;
            deadline = double.MaxValue;
            Next();
        };
    }

    private void LoadTables()
    {
        var answer = Expect(1);
        foreach (var bundle in (string[])[GameConfig.GAME_CONF_BUNDLE_NAME, ShaderBundle])
        {
            if (BrixRootCore.ResMgrImp.HasBundle(bundle))
                Resources.SetAssetBundlePersistent(bundle);
        }

        // Only a bundle that somebody waits for is unpacked, and only then are its shaders found by name.
        Resources.PreloadBundle(ShaderBundle, static (_, _) => { });
        Preload(GameConfig.GAME_CONF_BUNDLE_NAME, isThere =>
        {
            if (!isThere)
            {
                answer(false, null);
                return;
            }

            SQLiteLoad.LoadSQLite(isLoaded => answer(isLoaded, () =>
            {
                SetUpUtils.SystemSetUp();
                SetUpUtils.SetLanguage();
                SetUpProgress();
                Resources.GetString(GameConfig.ExcelE_LOCALE_FILE, static (name, text) => Events.Language.Parse.SafeInvoke(name, text ?? ""));
            }));
        });
    }

    private void LoadMap() => LoadText(GameConfig.Game_MAP_Name, TiledMod.GetInstance().LoadMapByInfo, Expect(1));

    private void LoadScreens()
    {
        // To load them now only saves time later: the game goes on without one that this edition lacks.
        string[] bundles = [.. ScreenBundles.Where(BrixRootCore.ResMgrImp.HasBundle)];
        foreach (var missing in ScreenBundles.Except(bundles))
            Log.Warn($"There is no bundle {missing} to load in advance");
        if (bundles.Length == 0)
        {
            Expect(1)(false, null);
            return;
        }

        var answer = Expect(bundles.Length);
        foreach (var bundle in bundles)
            Preload(bundle, isThere => answer(isThere, null));
    }

    private void LoadPictures()
    {
        var answer = Expect(PreLoadUIAssetArray.Length);
        foreach (var picture in PreLoadUIAssetArray)
        {
            if (!Resources.HasAsset(picture))
            {
                answer(false, null);
                return;
            }

            // Only its bundle shall be there.
            Resources.GetAsset(picture, (name, asset) => answer(asset is not null, () => Resources.ReleaseAsset(name, asset)));
        }
    }

    private void LoadTexts()
    {
        var answer = Expect(2);
        LoadText(
            GameConfig.GAME_LOCALE_FILE,
            static text =>
            {
                // They take the place of those that came with the game.
                LocaleMod.localeValues = [];
                LocaleMod.AddLanguageResource(text, '=');
            },
            answer);
        LoadText(GameConfig.GAME_TEMPLATE_TEXT_CONTENT, static text => TemplateTextMod.Instance.ParseKeyText(text, '\t'), answer);
    }

    private static void LoadText(string name, Action<string> use, Action<bool, Action?> answer)
    {
        if (Resources.HasAsset(name))
            Resources.GetString(name, (_, text) => answer(text is not null, () => use(text!)));
        else
            answer(false, null);
    }

    private static void Preload(string bundle, Action<bool> answer)
    {
        if (BrixRootCore.ResMgrImp.HasBundle(bundle))
            Resources.PreloadBundle(bundle, (name, _) => answer(BrixRootCore.ResMgrImp.IsBundleCached(name)));
        else
            answer(false);
    }

    private static void SetUpProgress()
    {
        LoadingScreen.SetProgressParam(BarShare, 0);
        // Which language's texts it will be is known only when the tables are there.
        string[] texts = [.. new[] { GameConfig.Game_MAP_Name, GameConfig.GAME_LOCALE_FILE }.Where(Resources.HasAsset)];
        Resources.SetProgress([GameConfig.GAME_CONF_BUNDLE_NAME, .. ScreenBundles.Where(BrixRootCore.ResMgrImp.HasBundle)], texts, LoadingScreen.SetProgress, null);
    }

    /// <summary>Nobody waits for it: the game is whole without the console's table.</summary>
    private static void LoadGmOrders()
    {
        if (Resources.HasAsset(GameConfig.GAME_GM_ORDER))
            Resources.GetString(GameConfig.GAME_GM_ORDER, static (_, text) => GMUILogic.ADDGmOrder(text, '='));
    }

    private static void Finish()
    {
        LoadGmOrders();
        PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.Local_Res_PreLoad, PMLQ_DETAIL.end, "");
        FirstRun.Mark("firstPreloadEnd");
        PlatformSDK.Instance.CrashReport.PrintLog("End PreLoadMod, will enter Stage Login");
        GameState.EnterState(States.NORMAL);
    }
}
