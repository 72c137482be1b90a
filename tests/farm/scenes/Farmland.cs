/*
 * Starts the engine on a folder of linked bundles and hands the main camera to the caller once a
 * farm can be built on it. Open makes that folder with PackAll and starts BrixRoot, whose callback
 * runs LoadData. When tables, texts and map are in, the "Farm" scene is requested, and the camera
 * event it leads to calls onReady. Clockwork, on the "Main" object, drives the frame queue and the
 * timers meanwhile.
 */
using BrixEngine;
using BrixGame;
using Plotmere;
using Stage;
using Tests.Playing;

namespace Tests.FarmWorld;

/// <summary>The farm's ground, map and data in the real engine, without servers and scripts.</summary>
internal static class Farmland
{
    /// <summary>Loads everything that a farm stands on, and calls back when buildings can come.</summary>
    public static void Open(Action<Camera> onReady)
    {
        Folders.Packaged = PackAll(BuiltGame.Content);
        ComponentTypes.Register(typeof(Launcher).Assembly);
        Time.TargetFrameRate = GameConst.TargetFrameRate;

        var game = new SceneObject("Main");
        game.Add<Clockwork>();
        BrixRoot.Start(game, () => LoadData(() =>
        {
            DisplayObjCacheMgr.Instance.Init();
            // Attached before the scene is requested, so that its camera cannot be missed. The
            // handler stays attached: should the event come again, onReady runs again too.
            BrixRoot.BrixCamera.OnMainCameraReseted += camera =>
            {
                SceneStaticData.MainCamera = camera;
                SceneStaticData.HeroTran = camera.Transform;
                onReady(camera);
            };
            BrixRootCore.ResMgr.GetScene("Farm");
        }), bEditor: false);
        BrixRootCore.ResMgr.UseAssetBundleLoadFromFile = true;
    }

    private static void LoadData(Action onReady)
    {
        var resources = BrixRootCore.ResMgr;
        (BrixGUITools.GetAssetAction, BrixGUITools.ReleaseAssetAction) = (resources.GetAsset, resources.ReleaseAsset);
        resources.PreloadBundle("shader.bundle", null);
        // Each step starts in the callback of the one before: tables, then texts, then map. Only
        // the innermost callback reports readiness.
        resources.PreloadBundle(GameConfig.GAME_CONF_BUNDLE_NAME, (_, _) => SQLiteLoad.LoadSQLite(_ =>
            resources.GetString("LangStr_en.txt", (name, texts) =>
            {
                var names = new LanguageMod();
                names.Start();
                names.Parse(name, texts);
                resources.GetString(GameConfig.Game_MAP_Name, (_, map) =>
                {
                    TiledMod.GetInstance().LoadMapByInfo(map);
                    onReady();
                });
            })));
    }

    /// <summary>A folder in which all bundles look as if they had come with the game.</summary>
    private static string PackAll(string built)
    {
        var folder = Directory.CreateDirectory(Path.Combine(built, "farmland")).FullName;
        // Single throws unless exactly one file below "server" matches, so the folder of the
        // bundles is found without knowing its name.
        var server = Path.GetDirectoryName(Directory.EnumerateFiles(Path.Combine(built, "server"), "bundlemap*", SearchOption.AllDirectories).Single())!;
        // Creating a link fails where a file of that name exists, so those of an earlier run go
        // first. Deleting a link leaves its target alone.
        foreach (var old in Directory.EnumerateFiles(folder))
            File.Delete(old);
        File.CreateSymbolicLink(Path.Combine(folder, "builtin.bundle"), Path.Combine(built, "packaged", "builtin.bundle"));
        // The mark ".server" is cut out of the names: "a.server.bundle" would be linked as
        // "a.bundle".
        foreach (var file in Directory.EnumerateFiles(server))
            File.CreateSymbolicLink(Path.Combine(folder, Path.GetFileName(file).Replace(".server", "")), file);
        return folder;
    }

    /// <summary>What the game ticks every frame.</summary>
    private sealed class Clockwork : Behaviour
    {
        protected internal override void OnUpdate()
        {
            NextFrameQueue.Run();
            TimerMod.Instance.Update();
        }
    }
}
