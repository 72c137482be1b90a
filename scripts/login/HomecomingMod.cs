using BrixEngine;
using msg;

namespace BrixGame;

/// <summary>Takes what the server tells of the player and the farm, when he comes home and ever after.</summary>
public sealed class HomecomingMod(FarmScene farm, Homestead homestead, Wilderness wilderness) : BrixModule
{
    private const int Granary = (int)BuildingType.BuildingTypeEnum.Granary;
    private const int GoodsDepot = (int)BuildingType.BuildingTypeEnum.Goods;

    private float welcomedAt = -1;

    private static PlayerInfo Player => PlayerInfo.Instance;

    public override void Start()
    {
        // What is told right behind the first record must find its listeners.
        Player.RegisteredEvent();
        Events.MainUILogic.GetCurInMainHomePlayerId += static () => Player.HumanId;
        Events.MainUILogic.CheckIsInMyHome += static () => true;
        Events.MainHouse.SetFlagInfo += RaiseFlag;
        Server.On<SCInitData>(Welcome);
        Server.On<SCHumanInfoChange>(MergeAgain);
        Server.On<SCDepotItemChange>(ChangeDepot);
        Server.On<SCFunctionOpenSn>(static open => FunOpenMod.InitData(open.SnListList));
        Server.On<SCFunctionOpenNewSn>(static open => FunOpenMod.OpenFun(open.SnListList));
        Server.On<SCHintCustom>(Hint);
    }

    /// <summary>The login takes a while, in which nothing else is loaded: the farm's land and the main screen get ready meanwhile.</summary>
    public override void OnStateChange()
    {
        base.OnStateChange();
        if (GameState.CurrentState != States.NORMAL)
            return;

        BrixRootCore.ResMgr.PreloadBundle(FarmScene.Name + ".scene", null, dependencyResource: true);
        BrixRootCore.ResMgr.PreloadBundle(MainUI.Template, static (_, _) => { });
    }

    /// <summary>Opens the screens that are always there on the farm.</summary>
    public static void ShowScreens()
    {
        Functions.UI.ShowUI("UI-HeadUIPanel");
        Functions.UI.ShowUI("UI-ZhongZhi");
        Functions.UI.ShowUI(MainUI.Template);
        Functions.UI.ShowUI(TipsUI.Template);
        Functions.UI.ShowUI(HandUI.Template);
        Functions.UI.ShowUI(Visits.Clouds);
    }

    private void Welcome(SCInitData home)
    {
        welcomedAt = TimeUtil.RealtimeSinceStartup;
        var shownLevel = (int)Player.GetFakeData(PlayerProperty.Level);
        Player.SetPlayerinfo(home.HumanInfo!);
        Player.RegisteredDepothEvent();
        foreach (var building in home.BuildingsList ?? [])
        {
            if (building.Depot is not { } depot)
                continue;

            var contents = (depot.ItemList ?? []).ToDictionary(static item => item.Id);
            if (building.Sn == Granary)
                Player.GranaryDepotDataDic = contents;
            else
                Player.GoodsDepotDataDic = contents;
        }

        farm.Enter(() => ShowFarm(home));
        CatchUp(shownLevel, Player.GetPlayerLevel());
    }

    /// <summary>
    /// The player's data hear all messages of a frame before the scripts hear any: a change right behind the first record has
    /// been merged already, and then overwritten by that.
    /// </summary>
    private void MergeAgain(SCHumanInfoChange change)
    {
        if (welcomedAt == TimeUtil.RealtimeSinceStartup && change.HumanInfo is { } changed)
            Player.UpdateDHumanInfo(changed, change.Reason);
    }

    /// <summary>Shows a level whose news was lost with the line. Who has only just come has been shown none.</summary>
    private static void CatchUp(int shownLevel, int level)
    {
        if (shownLevel == 0 || shownLevel >= level)
            return;

        Events.PlayerInfoEvent.PlayerLevelChange.SafeInvoke(shownLevel, level);
        Functions.UI.ShowUI("UI-LevelUp", level);
    }

    private void ShowFarm(SCInitData home)
    {
        // Buildings hang their marks into it as soon as they stand, and take back the old ones.
        Functions.UI.ShowUI("UI-HeadUIPanel");
        homestead.Show(home.BuildingsList ?? []);
        wilderness.Show(home.TreesList ?? [], home.UnlocksList ?? []);
        ShowScreens();
        Curtain.Open();

        CatchUpOnLastTime(Player.GetPlayerLevel());
    }

    /// <summary>Shows a level that came just as the game was closed. Who brings an old farm to a new device knows his.</summary>
    private static void CatchUpOnLastTime(int level)
    {
        var key = $"{Player.HumanId}ShowedLevelUI";
        var shownLevel = Stage.Preferences.GetInt(key);
        if (shownLevel == 0)
            Stage.Preferences.Set(key, level);
        else if (shownLevel < level)
            Functions.UI.ShowUI("UI-LevelUp", level);
    }

    private static void RaiseFlag(bool raised) => Player.SetRaiseflag(raised);

    private static void ChangeDepot(SCDepotItemChange change)
    {
        if (change.Type == Granary)
            Player.GranaryDepotItemChange(change);
        else if (change.Type == GoodsDepot)
            Player.GoodsDepotItemChange(change);
        Events.Depot.ItemCountChange.SafeInvoke([.. (change.ModList ?? []).Concat(change.AddList ?? []).Concat(change.DelList ?? []).Select(static item => item.Id)]);
    }

    private static void Hint(SCHintCustom hint)
    {
        if (ConfStr.Get(hint.StrId) is { } row)
            Events.UITips.ShowTextTipsinCenter.SafeInvoke(LocaleMod.GetStringFromTable(row.strContent, [.. hint.ParamList ?? []]));
    }
}
