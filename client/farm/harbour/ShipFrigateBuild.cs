using msg;
using Stage;

namespace BrixGame;

/// <summary>One of the three places for a guard: visitors take it with a tap, and the owner thanks them with another.</summary>
public class ShipFrigateBuild : ShipBuild
{
    /// <summary>The id of the first one; the others follow.</summary>
    public const long ShipFrigateBuildID = -1000;

    /// <summary>How a guard has come to the farm, as the server counts it.</summary>
    private const int FromLeague = 1, FromElsewhere = 2;

    private DShipGuardInfo? mDShipGuardInfo;
    private new ShipFrigateHeadUI? headUI;

    public ShipFrigateBuild(ConfBuildingBasics conf, bool isSelf) : base(conf) => IsSelf = isSelf;

    public override string HeadUITemplateName => "Head-chuanyunIcon";

    public override Type HeadUIType => typeof(ShipFrigateHeadUI);

    public bool IsHaveGuard => mDShipGuardInfo is { State: DShipGuardState.EFFECT_GUARD };

    /// <summary>Whether a tap would do anything.</summary>
    public override bool IsEnabledCollision => IsFree || (AwaitsThanks && mDShipGuardInfo!.State != DShipGuardState.NOEFFECT_GUARD);

    public override ConfShipGoAwayPath? ConfShipPath => ConfShipGoAwayPath.Get((int)((ObjectId - ShipFrigateBuildID) switch
    {
        0 => SHIP_PATH_SN.ShipFrigate_Forward_Right_Sn,
        1 => SHIP_PATH_SN.ShipFrigate_Forward_Left_Sn,
        _ => SHIP_PATH_SN.ShipFrigate_Back_Sn,
    }));

    internal override bool ShowsFlyer => IsHaveGuard;

    private bool IsFree => !IsSelf && mDShipGuardInfo is { State: DShipGuardState.CAN_GUARD };

    private bool AwaitsThanks => IsSelf && mDShipGuardInfo is { HumanId: not 0, IsFlag: false };

    /// <summary>Takes what has changed about its guard; none empties the place.</summary>
    public void UpdateInfo(DShipGuardInfo? info)
    {
        Aeroplane?.Visible = info is { State: DShipGuardState.EFFECT_GUARD };
        if (info is null || mDShipGuardInfo is null)
            mDShipGuardInfo = info;
        else
            Merge(info, mDShipGuardInfo);

        if (info is null or { State: DShipGuardState.NOEFFECT_GUARD })
            headUI?.SetShowHide(false);
        else
            ShowUI();
    }

    /// <summary>The server has answered the player's wish to stand guard here.</summary>
    public void UpdateGuardState(bool isPlaced)
    {
        if (isPlaced)
        {
            mDShipGuardInfo?.State = DShipGuardState.EFFECT_GUARD;
            Aeroplane?.Visible = IsHaveGuard;
        }

        ClearSelectEffect();
    }

    /// <summary>The server has answered the owner's thanks.</summary>
    public void UpdateGoodManCardState(bool isThanked)
    {
        mDShipGuardInfo?.IsFlag = isThanked;
        ClearSelectEffect();
    }

    public void HideMarkFlag() => headUI?.SetMarkFlag(false);

    public override void ClickBuilding()
    {
        if (IsFree)
        {
            Functions.Net.Send.SafeInvoke(new CSShipGuard
            {
                BeGuardID = PlayerInfo.Instance.NeighborId,
                GuardIdx = mDShipGuardInfo!.GuardIdx,
                VisitWay = Events.BuildingOper.GetVisitType.SafeInvoke() == (int)EVisitType.VisitLeague ? FromLeague : FromElsewhere,
            });
        }
        else if (AwaitsThanks)
        {
            Functions.Net.Send.SafeInvoke(new CSShipGuardHelp { GuardIdx = mDShipGuardInfo!.GuardIdx });
        }
    }

    public override void ShowUI()
    {
        if (headUI is not null)
        {
            SetHeadUIInfo(needManage: false);
            return;
        }

        headUI = Functions.UI.GetHeadUI.SafeInvoke(HeadUIType) as ShipFrigateHeadUI;
        if (headUI is not null)
            SetHeadUIInfo(needManage: true);
        else
            DisplayObjCacheMgr.Instance.GetOrLoadAsset(HeadUITemplateName, MakeHeadUI);
    }

    public override void SetHeadUIInfo(bool needManage)
    {
        if (needManage && headUI is not null)
            ManageMark(headUI, HeadUIType);

        SetHeadUIInfo();
    }

    /// <summary>Shows the guard, or that a visitor can become one.</summary>
    public void SetHeadUIInfo()
    {
        // The record may have changed while the widget was loading.
        headUI?.SetShowHide(mDShipGuardInfo is { State: not DShipGuardState.NOEFFECT_GUARD });
        if (headUI is null || mDShipGuardInfo is not { } guard)
            return;

        if (guard.HumanId != 0)
        {
            headUI.SetInfo(guard, AwaitsThanks, IsFree);
            return;
        }

        headUI.SetHeadUIlag(false);
        headUI.SetMarkFlag(IsFree);
    }

    public override void ReleaseHeadUI()
    {
        if (headUI is not null)
            Functions.UI.FreeHeadUIComponent.SafeInvoke(ObjectId, headUI);
        headUI = null;
    }

    protected override void MakeHeadUI(string resname, StageObject? obj)
    {
        // It may have been asked for twice, or the farm left, while it was loading.
        if (headUI is not null || !DisplayObj || obj is not SceneObject widget)
        {
            DisplayObjCacheMgr.Instance.ReleaseAsset(resname, obj);
            return;
        }

        headUI = GameUIComponent.Make<ShipFrigateHeadUI>(widget, null, null);
        SetHeadUIInfo(needManage: true);
        widget.SetActive(true);
    }

    private static void Merge(DShipGuardInfo news, DShipGuardInfo held)
    {
        if (news.HasGuardIdx)
            held.GuardIdx = news.GuardIdx;
        if (news.HasHumanId)
            held.HumanId = news.HumanId;
        if (news.HasHumanName)
            held.HumanName = news.HumanName;
        if (news.HasFacebookUrl)
            held.FacebookUrl = news.FacebookUrl;
        if (news.HasNation)
            held.Nation = news.Nation;
        if (news.HasModSn)
            held.ModSn = news.ModSn;
        if (news.HasIsFlag)
            held.IsFlag = news.IsFlag;
        if (news.HasState)
            held.State = news.State;
    }
}
