/*
 * Sends a widget with a gained item along a few points to the depot, a counter or the building
 * list, and reports the amount on arrival. UIItemFlyToUI starts from a screen place and
 * SceneItemFlyToUI from a farm place; both pick a path function and a callback by the item's
 * number. Those choices meet in ShowGetRewardHeadUIConst, which takes a free widget or loads one,
 * registers it and hands it to SetRewardGetThingConst. There the tween starts, and its end calls
 * the callback and gives the widget back.
 */
using System.Numerics;
using msg;
using Stage;

namespace BrixGame;

/// <content>
/// What the player gains flies from where it was gained to where the screen counts it. Places on the screen are in
/// canvas units from the lower left corner.
/// </content>
public partial class Building
{
    private const string HarvestSound = "scene_sound_harvest _03.wav";

    // Widgets on their way belong to nobody.
    private const long NoOwner = -1;

    /// <summary>
    /// Read anew for each path, so a flight aims by the size the screen has when it starts.
    /// </summary>
    private static float ScreenWidth => UiKitUtils.ScreenWidth;

    private static float ScreenHeight => UiKitUtils.ScreenHeight;

    /// <summary>Lets a reward fly from a place on the screen.</summary>
    public static void UIItemFlyToUI(Vector3 position, ItemFlyConfig config)
    {
        // The building list is asked about first, so this flag wins over the item's number. An
        // item that is none of experience, diamonds or coins goes to a depot.
        if (config.IsFlyToLeftBot)
            BuildFlyToBuildListUI(GeneratePath_UI2UIBuildList, position, config);
        else if (config.ItemSn == GameConst.ExpItemSn)
            ExpFlyToHeadUI(GeneratePath_UI2UIExp, position, config);
        else if (config.ItemSn == GameConst.DiamondItemSn)
            DiamondFlyToUI(GeneratePath_UI2UIDiamond, position, config);
        else if (config.ItemSn == GameConst.CoinItemSn)
            CoinFlyToUI(GeneratePath_UI2UICoin, position, config);
        else
            FlyToDepot(GeneratePath_UI2UIGranary, GeneratePath_UI2UIGoods, position, config, withSound: true);
    }

    /// <summary>Lets a reward fly from a place on the farm.</summary>
    public static void SceneItemFlyToUI(DItem? dItem, Vector3 position, float delayTime, bool isExtra)
    {
        if (dItem is not null)
            FlyFromScene(dItem.Id, dItem.Num, position, delayTime, isExtra, withSound: false);
    }

    /// <summary>Lets some of an item fly from a place on the farm.</summary>
    public static void SceneItemFlyToUI(int sn, int count, Vector3 position, float delayTime, bool isExtra) =>
        FlyFromScene(sn, count, position, delayTime, isExtra, withSound: true);

    /// <summary>
    /// A missing path function gives a flight without points; the amount is still handed to the
    /// granary's callback.
    /// </summary>
    public static void ItemFlyToGranaryDepot(Func<Vector3, Vector3[]>? path, Vector3 position, ItemFlyConfig config) =>
        ShowGetRewardHeadUIConst(path?.Invoke(position) ?? [], config, Events.MainUILogic.GranaryRewardItem);

    public static void ItemFlyToGoodsDepot(Func<Vector3, Vector3[]> path, Vector3 position, ItemFlyConfig config) =>
        ShowGetRewardHeadUIConst(path(position), config, Events.MainUILogic.GoodsRewardItem);

    public static void ExpFlyToHeadUI(Func<Vector3, Vector3[]> path, Vector3 position, ItemFlyConfig config) =>
        FlyToCounter(path, position, config, GameConst.ExpIcon, Events.MainUILogic.AddExpBYUItween);

    public static void CoinFlyToUI(Func<Vector3, Vector3[]> path, Vector3 position, ItemFlyConfig config) =>
        FlyToCounter(path, position, config, GameConst.CoinIcon, Events.MainUILogic.AddCoinBYUItween);

    public static void DiamondFlyToUI(Func<Vector3, Vector3[]> path, Vector3 position, ItemFlyConfig config) =>
        FlyToCounter(path, position, config, GameConst.DiamondIcon, Events.MainUILogic.AddDiamondBYUItween);

    /// <summary>
    /// No callback goes along, so nothing is counted on arrival and the widget is only given back.
    /// </summary>
    public static void BuildFlyToBuildListUI(Func<Vector3, Vector3[]> path, Vector3 position, ItemFlyConfig config) =>
        ShowGetRewardHeadUIConst(path(position), config, null);

    /// <summary>Starts one flight.</summary>
    /// <param name="PlayEndCall">Hears the count when it has arrived.</param>
    public static void ShowGetRewardHeadUIConst(Vector3[] path, ItemFlyConfig itemConfig, Action<int>? PlayEndCall)
    {
        // Without a place for what floats over the farm, the reward is there at once.
        if (Functions.UI.ManageHeadUI.IsNull)
        {
            // The path is not used here, but the callback must still run, or the amount would
            // never be reported.
            PlayEndCall?.Invoke(itemConfig.Count);
            return;
        }

        // Every template kind except FromBuldindGetThing is treated as coming from a screen. The
        // choice decides both which free widget is asked for and which asset is loaded.
        var isFromUI = itemConfig.TemplateType != ItemFlyConfig.TemplateKind.FromBuldindGetThing;
        var type = isFromUI ? typeof(FromUIGetThing) : typeof(FromBuldindGetThing);
        if (Functions.UI.GetHeadUI.SafeInvoke(type) is FromBuldindGetThing free)
        {
            Start(free);
            return;
        }

        // With no free widget at hand, the flight starts only in this callback. If what arrives is
        // not a SceneObject, no flight starts and PlayEndCall is not called.
        DisplayObjCacheMgr.Instance.GetOrLoadAsset(isFromUI ? "Head-FromUIGetThing" : "Head-FromBuldindGetThing", (_, thing) =>
        {
            if (thing is SceneObject widget)
                Start(InitBuildingHeadUIRewardGetThing(widget));
        });

        void Start(FromBuldindGetThing widget)
        {
            // Registered under the same NoOwner id with which SetRewardGetThingConst later frees
            // it, so the two must stay equal.
            Functions.UI.ManageHeadUI.SafeInvoke(new HeadUIConfig
            {
                ActorID = NoOwner,
                TemplateType = type,
                UiCommpoent = widget,
                DontUpdatePos = true,
                HeadLayer = HeadLayer.Height,
            });
            SetRewardGetThingConst(widget, path, PlayEndCall, itemConfig);
        }
    }

    public static void SetRewardGetThingConst(FromBuldindGetThing widget, Vector3[] path, Action<int>? PlayEndCall, ItemFlyConfig itemConfig)
    {
        // The end action is set before the tween starts, so that even a very short flight finds
        // it. It reports the amount first and only then gives the widget back for another flight.
        widget.SetPlayEndAction(() =>
        {
            PlayEndCall?.Invoke(itemConfig.Count);
            Functions.UI.FreeHeadUIComponent.SafeInvoke(NoOwner, widget);
        });
        widget.SetShowInfo(path, itemConfig);
        widget.Visible = true;
        widget.PlayTween(itemConfig.delayTime);
    }

    public static FromBuldindGetThing InitBuildingHeadUIRewardGetThing(SceneObject go) => GameUIComponent.Make<FromBuldindGetThing>(go, null, null)!;

    private static void FlyFromScene(int sn, int count, Vector3 position, float delayTime, bool isExtra, bool withSound)
    {
        // An item number without a configuration ends here: nothing flies and no callback runs.
        if (ConfItem.Get(sn) is not { } item)
            return;

        var config = new ItemFlyConfig(item, count) { delayTime = delayTime, isExtra = isExtra };
        var screen = ScreenPoint(position);
        // Turns pixels into the canvas units that the paths use: with a scaler value of 2, the
        // pixel (800, 600) becomes (400, 300). Depth is kept as it is. Without a main camera
        // ScreenPoint gives zero, so the flight starts in the lower left corner.
        var start = new Vector3(new Vector2(screen.X, screen.Y) / UiKitUtils.CanvasScalerValue, screen.Z);
        if (sn == GameConst.ExpItemSn)
            ExpFlyToHeadUI(GeneratePath_Scene2UIExp, start, config);
        else if (sn == GameConst.DiamondItemSn)
            DiamondFlyToUI(GeneratePath_Scene2UIDiamond, start, config);
        else if (sn == GameConst.CoinItemSn)
            CoinFlyToUI(GeneratePath_Scene2UICoin, start, config);
        else
            FlyToDepot(GeneratePath_Scene2UIGranary, GeneratePath_Scene2UIGoods, start, config, withSound);
    }

    private static void FlyToDepot(Func<Vector3, Vector3[]> toGranary, Func<Vector3, Vector3[]> toGoods, Vector3 position, ItemFlyConfig config, bool withSound)
    {
        // An item without a configuration counts as not for the granary and goes to the goods
        // depot. The matching page is asked for before the flight starts.
        var isForGranary = config.ConfItem?.StorageType == (int)StorageKind.Granary;
        (isForGranary ? Events.MainUILogic.ShowGranaryPage : Events.MainUILogic.ShowGoodsPage).SafeInvoke();
        // Only depot flights come through here, so experience, coins and diamonds make no harvest
        // sound, whatever withSound was passed.
        if (withSound)
            GameSoundMod.AddSound(HarvestSound);
        if (isForGranary)
            ItemFlyToGranaryDepot(toGranary, position, config);
        else
            ItemFlyToGoodsDepot(toGoods, position, config);
    }

    private static void FlyToCounter(Func<Vector3, Vector3[]> path, Vector3 position, ItemFlyConfig config, string icon, Action<int>? counter)
    {
        // Replaces any icon the config already carried, so the caller's config is changed.
        config.IconSprite = icon;
        // When PlayEndInvokeAct is false the flight is only for show: it runs just the same, but
        // the counter hears nothing.
        ShowGetRewardHeadUIConst(path(position), config, config.PlayEndInvokeAct ? counter : null);
    }

    // From the farm things drop a little, from a screen they first hop up; then they bend over to their place.
    private static Vector3[] GeneratePath_Scene2UIGranary(Vector3 p) => [p, Bend(p, -50), p with { X = ScreenWidth - 50, Y = ScreenHeight - 290 }];

    private static Vector3[] GeneratePath_UI2UIGranary(Vector3 p) => [p, Hop(p), Bend(p, 50), p with { X = ScreenWidth - 50, Y = ScreenHeight - 450 }];

    /// <summary>
    /// On a screen of 1920 by 1080, a start at (1500, 400) lies right of the middle, so Bend puts
    /// the second point at X = 960 - 100: (860, 350). The last point is (1870, 630). A start at X =
    /// 500 would bend at 910 instead.
    /// </summary>
    private static Vector3[] GeneratePath_Scene2UIGoods(Vector3 p) => [p, Bend(p, -50), p with { X = ScreenWidth - 50, Y = ScreenHeight - 450 }];

    private static Vector3[] GeneratePath_UI2UIGoods(Vector3 p) => [Hop(p), Bend(p, 50), p with { X = ScreenWidth - 50, Y = ScreenHeight - 450 }];

    /// <summary>
    /// The middle point is relative to the start, unlike those of Bend and Aside: with a height of
    /// 1080, (500, 400) leads over (400, 350) to (100, 980), near the upper left corner.
    /// </summary>
    private static Vector3[] GeneratePath_Scene2UIExp(Vector3 p) => [p, p + new Vector3(-100, -50, 0), p with { X = 100, Y = ScreenHeight - 100 }];

    private static Vector3[] GeneratePath_UI2UIExp(Vector3 p) => [p, Hop(p), p + new Vector3(-100, 50, 0), p with { X = 100, Y = ScreenHeight - 100 }];

    /// <summary>
    /// Aside ignores the start's X: at 1920 by 1080, (500, 400) leads over (1060, 350) to (1820,
    /// 1020).
    /// </summary>
    private static Vector3[] GeneratePath_Scene2UICoin(Vector3 p) => [p, Aside(p, -50), p with { X = ScreenWidth - 100, Y = ScreenHeight - 60 }];

    private static Vector3[] GeneratePath_UI2UICoin(Vector3 p) => [p, Hop(p), Aside(p, 50), p with { X = ScreenWidth - 100, Y = ScreenHeight - 60 }];

    /// <summary>
    /// Differs from the coin's path only in its end, which lies 60 units lower.
    /// </summary>
    private static Vector3[] GeneratePath_Scene2UIDiamond(Vector3 p) => [p, Aside(p, -50), p with { X = ScreenWidth - 100, Y = ScreenHeight - 120 }];

    private static Vector3[] GeneratePath_UI2UIDiamond(Vector3 p) => [p, Hop(p), Aside(p, 50), p with { X = ScreenWidth - 100, Y = ScreenHeight - 120 }];

    /// <summary>
    /// Sinks all the way, since its goal is near the lower left corner: (600, 500) leads over (600,
    /// 400) and (500, 350) to (100, 100).
    /// </summary>
    private static Vector3[] GeneratePath_UI2UIBuildList(Vector3 p) => [p, p + new Vector3(0, -100, 0), p + new Vector3(-100, -150, 0), p with { X = 100, Y = 100 }];

    private static Vector3 Hop(Vector3 p) => p + new Vector3(0, 100, 0);

    /// <summary>A little left of the screen's middle.</summary>
    private static Vector3 Bend(Vector3 p, float up) => p with { X = ScreenWidth / 2 - (p.X > ScreenWidth / 2 ? 100 : 50), Y = p.Y + up };

    /// <summary>A little right of the screen's middle.</summary>
    private static Vector3 Aside(Vector3 p, float up) => p with { X = ScreenWidth / 2 + 100, Y = p.Y + up };
}
