using msg;

namespace BrixGame;

/// <content>What the server tells of the ship, its guards and its raiders.</content>
public partial class ShipBuildHouse
{
    private const string ShippingScreen = "UI-chuanyun", MainScreen = "UI-Main";

    /// <summary>Changes of guards and cargo that came while the stage before them still waited in the module.</summary>
    private Action? earlyNews;

    private (int Id, Action<object> Handler)[] Handlers =>
    [
        (MsgDef.SCShipInfoQuery, OnSCShipInfoQuery),
        (MsgDef.SCSShipArrival, OnSCSShipArrival),
        (MsgDef.SCShipGo, OnSCShipGo),
        (MsgDef.SCShipGuard, OnSCShipGuard),
        (MsgDef.SCShipGuardInfoUpdate, OnSCShipGuardInfoUpdate),
        (MsgDef.SCShipGuardInfoQuery, ForgetEarlyNews),
        (MsgDef.SCShipBeAttachHint, OnSCShipBeAttachHint),
        IsSelf ? (MsgDef.SCShipGuardHelp, OnSCShipGuardHelp) : (MsgDef.SCShipHelpUpdate, OnSCShipHelpUpdate),
    ];

    /// <summary>Shows where the ship is, as soon as the vessels have loaded.</summary>
    public void OnSCShipGuardInfoQuery(object message)
    {
        if (message is not SCShipGuardInfoQuery stage)
            return;

        // A stage tells everything: what has waited before it is of no use any more.
        OnAllResLoadEndedExecute = stage.State switch
        {
            EShipStageState.YES => () => ShowDocked(stage),
            EShipStageState.COMEING => ShowComing,
            EShipStageState.GOING => () => ShowGoing(stage),
            _ => OnAllResLoadEndedExecute,
        };
        RunPending();
    }

    private void ShowDocked(SCShipGuardInfoQuery stage)
    {
        Moor(mShipBuild, berth: 0);
        for (var slot = 1; slot <= FRIGATE_COUNT; slot++)
        {
            Moor(FrigateOf(slot), slot);
            FrigateOf(slot)?.UpdateInfo(null);
        }

        ShowGuards(stage.HumanInfoList ?? []);
        SetStage(EShipStageState.YES, stage.Total > 0 ? (float)stage.Finish / stage.Total : 1);
    }

    private void ShowComing()
    {
        ShipGoBack();
        foreach (var frigate in Frigates)
            frigate.UpdateInfo(null);
        SetStage(EShipStageState.COMEING, 0);
    }

    private void ShowGoing(SCShipGuardInfoQuery stage)
    {
        // A ship that the player sends off himself leaves when its screen says so.
        if (!IsSelf || stage.IsCountDownEnd)
            ShipGoAway();
        SetStage(EShipStageState.GOING, 0);
    }

    private void Moor(ShipBuild? vessel, int berth)
    {
        if (vessel is null)
            return;

        vessel.Visible = true;
        vessel.EndVoyage();
        PutAtBerth(vessel, berth);
    }

    private void SetStage(EShipStageState stage, float progress)
    {
        mShipBuild?.SetEShipStageState(stage);
        mShipBuild?.FinishProgress = progress;
    }

    private void ShowGuards(List<DShipGuardInfo> guards)
    {
        foreach (var guard in guards)
            FrigateOf(guard.GuardIdx)?.UpdateInfo(guard);
    }

    private ShipFrigateBuild? FrigateOf(int slot) => slot is >= 1 and <= FRIGATE_COUNT ? mShipFrigateBuildArray?[slot - 1] : null;

    private void OnSCShipInfoQuery(object message)
    {
        if (message is not SCShipInfoQuery cargo || !isCargoAwaited)
            return;

        isCargoAwaited = false;
        // Windows have the backdrop: the player has opened one meanwhile.
        if (FrameMgr.Instance.IsVisible(FrameMgr.BLACK_BACKGROUND))
            return;

        if (IsSelf || cargo.BoxInfosList is not null)
            Functions.UI.ShowUI(ShippingScreen, cargo);
        else
            Events.UITips.ShowTextTipsinCenter.SafeInvoke(LocaleMod.GetString("ShipGOSea"));
    }

    /// <summary>Nothing moves yet: the new stage is told by itself.</summary>
    private void OnSCSShipArrival(object message)
    {
    }

    /// <inheritdoc cref="OnSCSShipArrival"/>
    private void OnSCShipGo(object message)
    {
    }

    private void OnSCShipGuardInfoUpdate(object message)
    {
        if (message is SCShipGuardInfoUpdate { GuardList: { } guards, Type: ESyncType.ADD or ESyncType.DEL or ESyncType.MOD })
            AfterStage(() => ShowGuards(guards));
    }

    /// <summary>Shows a change at once, or behind a stage that is still waiting and would undo it.</summary>
    private void AfterStage(Action change)
    {
        if (DisplayObj)
            OnAllResLoadEndedExecute += change;
        else
            earlyNews += change;

        RunPending();
    }

    /// <summary>The module hands the stage over; changes that came before it are out of date.</summary>
    private void ForgetEarlyNews(object message) => earlyNews = null;

    private void OnSCShipGuard(object message)
    {
        if (message is not SCShipGuard answer || FrigateOf(answer.GuardIdx) is not { } frigate)
            return;

        frigate.UpdateGuardState(answer.Result);
        if (answer.Result)
            frigate.HideMarkFlag();
    }

    private void OnSCShipGuardHelp(object message)
    {
        if (message is not SCShipGuardHelp answer || FrigateOf(answer.GuardIdx) is not { } frigate)
            return;

        frigate.UpdateGoodManCardState(answer.Result);
        if (answer.Result)
            frigate.HideMarkFlag();
    }

    private void OnSCShipBeAttachHint(object message)
    {
        // Over a ship that is not shown yet the pig could not fly, and would stand on its deck for good.
        if (message is not SCShipBeAttachHint raid || mShipBuild is not { Visible: true } || FrameMgr.Instance.GetFrame(MainScreen) is not { Visible: true })
            return;

        mShipBuild.Aeroplane?.Visible = true;
        mShipBuild.Aeroplane?.PlayAeroplanePathAn(!raid.Guard);
        if (!raid.Guard || Frigates.FirstOrDefault(static frigate => frigate.IsHaveGuard)?.Aeroplane is not { } plane)
            return;

        // It was put away after its last flight.
        plane.Visible = true;
        plane.PlayAeroplanePathAn(false);
    }

    private void OnSCShipHelpUpdate(object message)
    {
        if (message is not SCShipHelpUpdate news)
            return;

        PlayerInfo.Instance.NeighIsNeedShipHelp = news.Shiphelp;
        showShipHelpAni(news.Shiphelp);
    }
}
