/*
 * Builds a field that can be played without the game's own start: content first, then a UI camera
 * and a map camera, then FieldHand with its stock, the trays, the counters and last the plots.
 * From then on Modules ticks the queue, the timers and the frames, and turns taps into clicks on
 * plots. A click or a stroke comes back through the game's events to FieldHand, which sows,
 * harvests and answers in place of scripts and server.
 */
using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using BrixGame;
using Plotmere;
using Stage;
using Tests.Playing;
using Tests.Tables;
using Tests.UI;
using Events = BrixGame.Events;

namespace Tests.FarmWorld;

/// <summary>A field to sow and to harvest, with the real trays and pictures, and two counters where the screen has them.</summary>
internal sealed class Fields : ITestScene
{
    private const int Wheat = 101;

    public void Open(GameLoop loop)
    {
        // Goes first: the tables, templates and pictures used below all come from what it opens.
        OpenContent();
        var ui = new SceneObject("UIRoot");
        // Half the screen's height as orthographic size makes one unit one pixel. This camera
        // clears depth alone, which keeps the picture of the map camera; their masks are
        // complements, so nothing is drawn by both.
        var uiCamera = new SceneObject("UICamera", ui).Add<Camera>();
        (uiCamera.IsOrthographic, uiCamera.OrthographicSize, uiCamera.CullingMask, uiCamera.Order, uiCamera.Clear) = (true, Screen.Size.Y / 2, 1 << LayerDef.UI, 10, CameraClear.Depth);
        uiCamera.Transform.Position = new Vector3(0, 0, -500);
        FrameMgr.Instance.ResetUIRootForScreen(ui);
        FrameMgr.Instance.Start();

        TestMap.Load(TiledMod.GetInstance(), 40, 60);
        DisplayObjCacheMgr.Instance.Init();
        var map = new SceneObject("Map Camera") { Tag = "MainCamera" }.Add<Camera>();
        (map.IsOrthographic, map.OrthographicSize, map.CullingMask) = (true, 4.2f, ~(1 << LayerDef.UI));
        (map.Background, map.Transform.Position) = (new Color(0.62f, 0.8f, 0.4f), TiledMod.GetInstance().TiledPos2WorldPos(13, 24, 4, 4) - new Vector3(0, 1.2f, 20));
        BrixRoot.SceneImp = new BrixGameScene();
        BrixRoot.SceneImp.Camera.Camera = map;
        SceneStaticData.MainCamera = map;

        new SceneObject("Modules").Add<Modules>();
        Events.PlayerInfoEvent.GetPlayerLevel = new Func<int>(static () => 20);
        var hand = new SceneObject("Hand").Add<FieldHand>();
        // Wheat is plentiful; the others get the remainder of their number by 9, so 0 to 8. A crop
        // numbered 110 would get 2 and one numbered 108 none, and FieldHand does not sow a seed
        // whose count is 0.
        foreach (var item in ConfItem.array.Where(static item => item.Subclass == (int)ItemKind.Crop))
            hand.Store(item.sn, item.sn == Wheat ? 24 : item.sn % 9);
        hand.Listen();
        // FieldHand adds this one material to every harvest that it grants. First throws if the
        // tables hold no material.
        hand.Extra = new msg.DItem { Id = ConfItem.array.First(static item => item.Subclass == (int)ItemKind.Material).sn, Num = 1 };

        FrameMgr.Instance.ShowFrame("UI-HeadUIPanel");
        var trays = FrameMgr.Instance.ShowFrame("UI-ZhongZhi")!;
        UiKitUtils.InitResolution(trays.CanvasScaler!, trays.Transform!);
        MakeCounters(trays.RootSceneObject);
        // The same position and 4 by 4 size at which the map camera was aimed above. FieldHand
        // numbers the plots from 1000 in the order of this loop.
        foreach (var cell in TiledMod.GetInstance().GetBuildingPosData(13, 24, 4, 4))
            hand.AddPlot(cell.X, cell.Y);
    }

    private static void OpenContent()
    {
        var content = BuiltGame.Content;
        Folders.Packaged = Path.Combine(content, "packaged");
        ComponentTypes.Register(typeof(FrameMgr).Assembly);
        // Opened at once and not on demand, because Load looks for names only among bundles that
        // are already open.
        foreach (var bundle in Directory.EnumerateFiles(Path.Combine(content, "bundles")))
            if (!Path.GetFileName(bundle).StartsWith("builtin", StringComparison.Ordinal))
                Bundle.OpenNow(bundle);
        // Keeps the present default font if there is no built-in one called "game".
        Font.Default = BuiltIn.Load<Font>("game") ?? Font.Default;
        GameData.Load();

        EngineDelegateCore.MaxSoundVolume = 0;
        var resources = SlowResources.Install();
        // Open bundles are asked first, so an asset there wins over a built-in template of the
        // same name.
        resources.Source = static name => Load(name) ?? BuiltIn.Load<Template>(name);
    }

    /// <summary>
    /// Makes a waiting call out of a request: a name in no open bundle gives null at once,
    /// otherwise queued tasks are delivered here until the request is done. Callers can thus use
    /// the result on the next line.
    /// </summary>
    private static StageObject? Load(string name)
    {
        if (!Assets.OpenBundles.Any(bundle => bundle.Contains(name)))
            return null;
        var request = Assets.Load(name, typeof(StageObject));
        while (!request.IsDone)
            Tasks.Deliver();
        return request.Result;
    }

    /// <summary>A star for experience and a granary for goods: each hops when something arrives.</summary>
    private static void MakeCounters(SceneObject screen)
    {
        Events.MainUILogic.AddExpBYUItween = MakeCounter(screen, "jingyanzhi-1.png", new Vector2(0, 1), new Vector2(100, -100));
        Events.MainUILogic.GranaryRewardItem = MakeCounter(screen, "building-granary.png", Vector2.One, new Vector2(-60, -290));
        // Goods have a counter of their own, 160 units below that of the granary and hung on the
        // same top right corner.
        Events.MainUILogic.GoodsRewardItem = MakeCounter(screen, "building-goodsdepot.png", Vector2.One, new Vector2(-60, -450));
    }

    /// <summary>
    /// Builds a picture with a number below it and returns the action that the game calls with each
    /// gain. The running total lives in the closure, so every counter has its own: calls with 2 and
    /// then 3 show "2" and then "5". Each call also starts the picture at 1.35 times its size and
    /// lets it shrink to normal in 0.2 seconds.
    /// </summary>
    private static Action<int> MakeCounter(SceneObject screen, string picture, Vector2 corner, Vector2 place)
    {
        var image = new SceneObject(picture, screen, rect: true).Add<Image>();
        (image.Sprite, image.KeepsAspect, image.TakesTouches) = ((Sprite)Load(picture)!, true, false);
        (image.Rect.AnchorMin, image.Rect.AnchorMax, image.Rect.AnchoredPosition, image.Rect.SizeDelta) = (corner, corner, place, new Vector2(96));
        var text = new SceneObject("Count", image.SceneObject, rect: true).Add<Text>();
        (text.Content, text.FontSize, text.IsBold, text.Alignment, text.TakesTouches) = ("0", 30, true, Alignment.MiddleCenter, false);
        text.Rect.AnchoredPosition = new Vector2(0, -58);
        var total = 0;
        return count =>
        {
            text.Content = $"{total += count}";
            TweenScale.Begin(image.SceneObject, 0.2f, Vector3.One).from = new Vector3(1.35f);
        };
    }

    /// <summary>What the game ticks.</summary>
    private sealed class Modules : Behaviour
    {
        protected internal override void OnUpdate()
        {
            NextFrameQueue.Run();
            TimerMod.Instance.Update();
            FrameMgr.Instance.Update();
            TapPlots();
        }

        private static void TapPlots()
        {
            foreach (var touch in Input.Touches)
            {
                // A tap is a touch that is no longer down, ended within 10 of its start and is not
                // over the UI. The distance keeps strokes of seed or sickle from also clicking the
                // plot where they end.
                if (touch.IsDown || Vector2.Distance(touch.Start, touch.Position) > 10 || Pointers.IsOverUI(touch.Position))
                    continue;
                // The map camera is orthographic, so the ray's origin already has the x and y of
                // the touched place. A stroke from that point to itself then asks each plot
                // whether it lies under the finger; if none does, nothing is clicked.
                var point = SceneStaticData.MainCamera!.ScreenRay(touch.Position).Origin;
                Building.blockListSet.Find(plot => plot.CheckDragOper(point, point))?.ClickBuilding();
            }
        }
    }
}
