/*
 * Builds the main screen once in OnInit: fixed widgets are looked up by path, and three rows of
 * buttons are filled from tables. OnShow subscribes to the events that change what is displayed
 * and then draws everything once; OnHide takes those subscriptions back. The event handlers mostly
 * ignore the numbers they are given and read the current values anew. Red dots are kept by screen
 * name, so that ShowNews can match each check with its badge.
 */
using System.Globalization;
using BrixEngine;
using msg;
using Stage;

namespace BrixGame;

/// <summary>What the player always sees over the farm: who he is, what he owns, and the way to everything else.</summary>
[UILogicHandler(Template)]
public sealed class MainUI : UILogicBase
{
    public const string Template = "UI-Main";

    /// <summary>The player's own page, with the settings beside it.</summary>
    private const string Profile = "UI-shezhi";

    /// <summary>
    /// Serves both as a key in news and as the screen in ownPages. The two must agree, for Fill
    /// files the badge under the screen's name and ShowNews looks it up there.
    /// </summary>
    private const string Achievements = "UI-ChengJiu";

    /// <summary>The screens whose buttons get a red dot, and when.</summary>
    private static readonly Dictionary<string, Func<bool>> news = new()
    {
        [BuildUI.Template] = static () => Catalogue.HasNews,
        [Achievements] = static () => Events.Achievement.IsCanOneKeyGet.SafeInvoke(),
        [MailUI.Template] = static () => Letters.HasNews || PrivateChats.HasNews,
    };

    /// <summary>The buttons at the right edge, from above. Those whose screen this edition lacks are left out.</summary>
    private static readonly (FunctionKind? Feature, string Icon, string Screen, object? Page)[] ways =
    [
        (FunctionKind.Raids, "icon-pig.png", Raids.Pig, null),
        (FunctionKind.Raids, "icon-dragon.png", Raids.Dragon, null),
        (null, "icon-friends.png", NeighboursUI.Template, null),
    ];

    /// <summary>The buttons at the lower edge, from the left. A fifth would lie over the one for the neighbours.</summary>
    private static readonly (FunctionKind? Feature, string Icon, string Screen, object? Page)[] ownPages =
    [
        (null, "icon-gear.png", Profile, true),
        (FunctionKind.Achievements, "icon-trophy.png", Achievements, null),
        (FunctionKind.Mail, "icon-mail.png", MailUI.Template, null),
        (FunctionKind.Chat, "relation-chat.png", ChatUI.Template, null),
    ];

    /// <summary>
    /// Badges by the name of the screen their button opens. A screen whose button was left out has
    /// no entry, and a button without a badge has null; ShowNews passes over both.
    /// </summary>
    private readonly Dictionary<string, GameUIComponent?> dots = [];
    private GameLabel? name, level, coins, diamonds;
    private GameImage? face;
    private GameProgressBar? experience;
    /// <summary>
    /// The containers menu, pages and purse are kept, and not their buttons, so that ComeOrGo can
    /// switch a whole row at once.
    /// </summary>
    private GameUIComponent? star, coin, diamond, build, menu, pages, purse;
    private DepotChip? granary, goods;

    private static PlayerInfo Player => PlayerInfo.Instance;

    public override void OnInit()
    {
        base.OnInit();
        AutoDestroy = false;
        // From now on this canvas, which is always there, is what places on the screen are measured by.
        UiKitUtils.InitResolution(CanvasScaler!, Transform!);
        name = Make<GameLabel>("Player:Name");
        face = Make<GameImage>("Player:Portrait:Window:Face");
        star = Make<GameUIComponent>("Player:Level");
        level = Make<GameLabel>("Player:Level:Text");
        experience = Make<GameProgressBar>("Player:Way");
        coins = Make<GameLabel>("Coins:Text");
        coin = Make<GameUIComponent>("Coins:Icon");
        diamonds = Make<GameLabel>("Diamonds:Text");
        diamond = Make<GameUIComponent>("Diamonds:Icon");
        granary = Make<DepotChip>("Granary");
        goods = Make<DepotChip>("Goods");
        // This button belongs to the template and does not go through Fill, so its badge is
        // entered by hand.
        dots[BuildUI.Template] = Make<GameUIComponent>("Build:Badge");
        build = Make<GameButton>("Build");
        build?.AddClickCallBack(OpenBuildings);
        Make<GameButton>("Player:Portrait")?.AddClickCallBack(OpenProfile);
        star?.AddClickCallBack(OpenProfile);
        experience?.AddClickCallBack(static _ => Tips.Introduce(GameConst.ExpItemSn));
        Make<GameUIComponent>("Coins")?.AddClickCallBack(static _ => Tips.Introduce(GameConst.CoinItemSn));
        Make<GameUIComponent>("Diamonds")?.AddClickCallBack(static _ => Tips.Introduce(GameConst.DiamondItemSn));
        menu = Fill(Make<GameUIContainer>("Menu")!, ways);
        pages = Fill(Make<GameUIContainer>("Pages")!, ownPages);
        purse = Fill(Make<GameUIContainer>("Purse")!, [(FunctionKind.Store, "icon-shop.png", "UI-ChongZhi", null)]);
        // A new login replaces the player's whole record, and tells of no single change.
        Server.On<SCInitData>(this, _ => ShowPlayer());
    }

    public override void Dispose()
    {
        // Matches the Server.On in OnInit: that handler lives as long as the screen object, also
        // while it is hidden, whereas the event handlers come and go with OnShow and OnHide.
        Server.Off(this);
        base.Dispose();
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        // Whatever is added here needs its counterpart in OnHide. A handler left behind would run
        // on while the screen is hidden, and twice for each event after the next OnShow.
        Events.PlayerInfoEvent.PlayerNameChange += ShowName;
        Events.PlayerInfoEvent.PlayerHeadChange += ShowPortrait;
        Events.PlayerInfoEvent.PlayerLevelChange += ShowProgress;
        Catalogue.Changed += ShowNews;
        Letters.Changed += ShowNews;
        PrivateChats.Changed += ShowNews;
        // AchievementBook raises this after each update, and so the trophy's dot follows rewards
        // that are earned or collected.
        Events.Achievement.OnActUpdateBunttonSwitch += ShowNews;
        Events.PlayerInfoEvent.PlayerExpChange += ShowProgress;
        Events.PlayerInfoEvent.PlayerCoinChange += ShowCoins;
        Events.PlayerInfoEvent.PlayerDiamondChange += ShowDiamonds;
        Events.Game.PlayerHomeChange += ComeOrGo;
        Events.MainUILogic.AddExpBYUItween += LandExperience;
        Events.MainUILogic.AddCoinBYUItween += LandCoins;
        Events.MainUILogic.AddDiamondBYUItween += LandDiamonds;
        Events.MainUILogic.ShowGranaryPage += ShowGranary;
        Events.MainUILogic.ShowGoodsPage += ShowGoods;
        Events.MainUILogic.GranaryRewardItem += LandInGranary;
        Events.MainUILogic.GoodsRewardItem += LandInGoods;
        // PlayerHomeChange tells only of later moves, so the present state is set by hand. No host
        // means that the player is at home.
        ComeOrGo(Visits.Host is null);
        ShowPlayer();
    }

    public override void OnHide()
    {
        base.OnHide();
        Events.PlayerInfoEvent.PlayerNameChange -= ShowName;
        Events.PlayerInfoEvent.PlayerHeadChange -= ShowPortrait;
        Events.PlayerInfoEvent.PlayerLevelChange -= ShowProgress;
        Catalogue.Changed -= ShowNews;
        Letters.Changed -= ShowNews;
        PrivateChats.Changed -= ShowNews;
        Events.Achievement.OnActUpdateBunttonSwitch -= ShowNews;
        Events.PlayerInfoEvent.PlayerExpChange -= ShowProgress;
        Events.PlayerInfoEvent.PlayerCoinChange -= ShowCoins;
        Events.PlayerInfoEvent.PlayerDiamondChange -= ShowDiamonds;
        Events.Game.PlayerHomeChange -= ComeOrGo;
        Events.MainUILogic.AddExpBYUItween -= LandExperience;
        Events.MainUILogic.AddCoinBYUItween -= LandCoins;
        Events.MainUILogic.AddDiamondBYUItween -= LandDiamonds;
        Events.MainUILogic.ShowGranaryPage -= ShowGranary;
        Events.MainUILogic.ShowGoodsPage -= ShowGoods;
        Events.MainUILogic.GranaryRewardItem -= LandInGranary;
        Events.MainUILogic.GoodsRewardItem -= LandInGoods;
    }

    /// <summary>
    /// Adds one button to the container for each table row whose screen exists, in the order of the
    /// table, and returns the same container so that the caller can keep it.
    /// </summary>
    private GameUIContainer Fill(GameUIContainer menu, (FunctionKind?, string, string, object?)[] buttons)
    {
        foreach (var (feature, icon, screen, page) in buttons)
        {
            if (!BrixRootCore.ResMgr.HasAsset(screen))
                continue;

            var entry = menu.AddChild();
            entry.Name = $"to-{screen}";
            // Only a row with a feature gets the check for whether that function is open; a null
            // feature leaves the button without one.
            if (feature is { } kind)
                entry.GetOrAdd<CheckFuncOpen>().Sn = (int)kind;
            var button = menu.Make<FunOpenButton>(entry)!;
            // Filed under the screen's name, so two buttons for one screen in the tables would
            // leave only the later badge reachable.
            dots[screen] = button.Make<GameUIComponent>("Badge");
            MenuButton.Show(this, button, icon, screen, page);
        }

        return menu;
    }

    /// <summary>On others' farms there is nothing to build.</summary>
    private void ComeOrGo(bool isHome)
    {
        // Only the ways to build, to other pages and to the store are hidden; the player's name,
        // level and money stay.
        build?.Visible = isHome;
        menu?.Visible = isHome;
        pages?.Visible = isHome;
        purse?.Visible = isHome;
    }

    /// <summary>
    /// Labels understand colour markup, as DepotChip uses it, so a name is escaped before it is
    /// written into one.
    /// </summary>
    private void ShowName(string text) => name?.Text = AdvancedText.Escape(text);

    private void ShowPortrait(int sn) => HeadMod.Instance.GetOwnHead(sn, face);

    private void ShowNews()
    {
        // Where there is no badge, the check on the right is not even evaluated.
        foreach (var (screen, hasNews) in news)
            dots.GetValueOrDefault(screen)?.Visible = hasNews();
    }

    /// <summary>
    /// Listens to both the level and the experience event. The arguments are not used, which is why
    /// other callers pass zeros.
    /// </summary>
    private void ShowProgress(int before, int now)
    {
        var (gathered, needed) = (Shown(PlayerProperty.EXP), Shown(PlayerProperty.MAXEXP));
        level?.Text = Write(Shown(PlayerProperty.Level));
        // A need of int.MaxValue marks the last level: the bar is full and has no text. Otherwise
        // 1250 of 5000 gives 0.25 and "1,250 / 5,000"; without the cast to float the division
        // would give 0.
        var isLast = needed == int.MaxValue;
        experience?.Value = isLast ? 1 : (float)gathered / needed;
        experience?.ValueStr = isLast ? "" : $"{Write(gathered)} / {Write(needed)}";
    }

    /// <summary>
    /// Draws everything from the current record, for a screen that has just been shown and for a
    /// login that replaced the record.
    /// </summary>
    private void ShowPlayer()
    {
        ShowName(Player.GetPlayerName());
        ShowPortrait(Player.HeadSn);
        ShowNews();
        ShowProgress(0, 0);
        ShowCoins(0, 0);
        ShowDiamonds(0, 0);
    }

    /// <summary>
    /// Takes the total from Shown and not from now, so the label agrees with whatever amount is
    /// meant to be visible at this moment.
    /// </summary>
    private void ShowCoins(int before, int now)
    {
        coins?.Text = Write(Shown(PlayerProperty.COIN));
        coin?.PlayTweenFowrard();
    }

    private void ShowDiamonds(int before, int now)
    {
        diamonds?.Text = Write(Shown(PlayerProperty.DIAMOND));
        diamond?.PlayTweenFowrard();
    }

    /// <summary>
    /// The count that has landed is not added here; the value is read again, and the star plays its
    /// tween besides.
    /// </summary>
    private void LandExperience(int count)
    {
        ShowProgress(0, 0);
        star?.PlayTweenFowrard();
    }

    private void LandCoins(int count) => ShowCoins(0, 0);

    private void LandDiamonds(int count) => ShowDiamonds(0, 0);

    /// <summary>
    /// Only brings up the chip with its numbers, which hides itself after a while. LandInGranary
    /// does the same and also plays the icon's tween.
    /// </summary>
    private void ShowGranary() => granary?.Show(Player.GranaryDepotCount, Player.GranaryDepotMaxCount);

    private void ShowGoods() => goods?.Show(Player.GoodsDepotCount, Player.GoodsDepotMaxCount);

    private void LandInGranary(int count) => granary?.Land(Player.GranaryDepotCount, Player.GranaryDepotMaxCount);

    private void LandInGoods(int count) => goods?.Land(Player.GoodsDepotCount, Player.GoodsDepotMaxCount);

    /// <summary>
    /// What is open for operating the farm is cleared first, and only then does the building screen
    /// appear.
    /// </summary>
    private void OpenBuildings(SceneObject sender)
    {
        Events.Game.ClearOperationUI.SafeInvoke();
        Functions.UI.ShowUI(BuildUI.Template);
    }

    private static void OpenProfile(SceneObject sender) => Functions.UI.ShowUI(Profile, null, true);

    /// <summary>
    /// Asks for the value to display, which can lag behind the real one: HomecomingMod compares the
    /// two levels to find news that was missed. Some listener must answer, for the cast to int
    /// throws on null.
    /// </summary>
    private static int Shown(PlayerProperty property) => (int)Events.PlayerInfoEvent.GetPlayerFakeValue.SafeInvoke(property)!;

    /// <summary>
    /// The invariant culture keeps the grouping the same on every device: 12500 becomes "12,500".
    /// </summary>
    private static string Write(int number) => number.ToString("N0", CultureInfo.InvariantCulture);
}
