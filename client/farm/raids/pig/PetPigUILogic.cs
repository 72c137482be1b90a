using System.Numerics;
using msg;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>The pig's raid: it is shot from a slingshot at one of three ships, and brings coins unless a guard is there.</summary>
[UILogicHandler(Template)]
public class PetPigUILogic() : RaidScreen(canPause: false)
{
    public const string Template = "UI-chongwu";

    /// <summary>Pig and slingshot.</summary>
    public const int MODEL_COUNT = 2;

    /// <summary>Seconds after which the clouds before a raid are put away.</summary>
    [ForScripts] public const float CloudsGone = 1.2f;

    /// <summary>The pig's paths are places in the world, drawn for a screen at this distance from the camera.</summary>
    private const int PlaneDistance = 400;

    private const float ModelDelay = 0.5f, CloudsTime = 1;

    /// <summary>Seconds after a hit.</summary>
    private const float SmokeDelay = 0.8f, PrizeDelay = 2.8f, AwardDelay = 3.4f;

    /// <summary>Seconds after which the player need not wait for the server any longer.</summary>
    private const float Patience = 6;

    private const float OutOfSight = 720;

    private readonly Timeouts answerTimer = new(canPause: false);
    private RevengeFriendPanel revengeFriendPanel = null!;
    private PetAwardPanel awardPanel = null!;
    private PetShipItem shipItemOne = null!, shipItemTwo = null!, shipItemThree = null!;
    private PetShipItem? curTempShipItem;
    private PetModelAn petAn = null!;
    private SlingShotModelAn dangongAn = null!;
    private List<DShipStealInfo> listDShipStealInfo = [];
    private bool areModelsAsked;

    /// <summary>In the middle, on the left, on the right: the order of the flights too.</summary>
    private PetShipItem[] Ships => [shipItemOne, shipItemTwo, shipItemThree];

    /// <summary>Closes the clouds, and opens a raid's screen behind them.</summary>
    /// <param name="value">The screen's parameter.</param>
    [ForScripts]
    public static void ChangeToCollectLogicUI(string screen, long value)
    {
        var raider = PlayerInfo.Instance.HumanId;
        Events.UICloud.PlayLeaveForPetPigAni.SafeInvoke(false);
        TimerMod.SetTimeout(Open, CloudsTime, loop: false, canPause: false);
        TimerMod.SetTimeout(static () => Events.UICloud.HideCloud.SafeInvoke(), CloudsGone, loop: false, canPause: false);

        void Open()
        {
            // The account may have been left behind the clouds.
            if (!LoadingScreen.IsUp && PlayerInfo.Instance.HumanId == raider)
                Functions.UI.ShowUI(screen, value);
        }
    }

    /// <summary>The order in which a panel lies over all ships.</summary>
    public int GetPetShipItemMaxSortingOrder() => Ships.Max(static ship => ship.MaxSortingOrder) + 1;

    public override void OnInit()
    {
        base.OnInit();
        revengeFriendPanel = Make<RevengeFriendPanel>("Choose")!;
        revengeFriendPanel.Visible = false;
        awardPanel = Make<PetAwardPanel>("End")!;
        awardPanel.Visible = false;
        shipItemOne = Make<PetShipItem>("ship01")!;
        shipItemTwo = Make<PetShipItem>("ship02")!;
        shipItemThree = Make<PetShipItem>("ship03")!;
        foreach (var (index, ship) in Ships.Index())
            (ship.IndexNum, ship.OnActCick) = (index, Aim);

        petAn = Make<PetModelAn>("Main:3DRoot:Bind")!;
        petAn.OnActOnLoadResEnd += OnModelLoaded;
        dangongAn = Make<SlingShotModelAn>("Main:3DRoot:Bind")!;
        dangongAn.OnActOnLoadResEnd += OnModelLoaded;
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        SetPlaneDistance(PlaneDistance);
        timers.After(ModelDelay, LoadModels);
        (IsPigAppearing, isTweenPathPlaying, curAttackPosIndex) = (false, false, NoTarget);
        petAn.onActAkTweenFinish += OnFlightEnded;
        revengeFriendPanel.OnActClickAtk += OnActClickAtkPlayer;
        awardPanel.OnActClose += OnActAwardPanelClose;
        MsgHandler.Reg(MsgDef.SCShipSteal, OnSCSCShipSteal);
        MsgHandler.Reg(MsgDef.SCShipAttack, OnSCShipAttack);
        MsgHandler.Reg(MsgDef.SCShipAttachCheckGuard, OnSCShipAttachCheckGuard);
        Send(new CSShipSteal { HumanID = Anybody });
        attactFormType = PET_FRIEND_TYPE.Null;
    }

    public override void OnHide()
    {
        MsgHandler.UnReg(MsgDef.SCShipSteal, OnSCSCShipSteal);
        MsgHandler.UnReg(MsgDef.SCShipAttack, OnSCShipAttack);
        MsgHandler.UnReg(MsgDef.SCShipAttachCheckGuard, OnSCShipAttachCheckGuard);
        petAn.onActAkTweenFinish -= OnFlightEnded;
        revengeFriendPanel.OnActClickAtk -= OnActClickAtkPlayer;
        awardPanel.OnActClose -= OnActAwardPanelClose;

        // Whenever it is left, the screen is kept as a new one.
        StopWaiting();
        EndTurn();
        petAn.Leave();
        (revengeFriendPanel.Visible, awardPanel.Visible) = (false, false);
        foreach (var ship in Ships)
            ship.Visible = false;
        base.OnHide();
    }

    public override void onClickClose(SceneObject sceneObject)
    {
        CloseFrame();
        Functions.Net.Send.SafeInvoke(new CSShipAttachUIClose());
    }

    protected override void ShowList(PET_FRIEND_TYPE tab)
    {
        revengeFriendPanel.Visible = true;
        revengeFriendPanel.CanvasSortingOrder = GetPetShipItemMaxSortingOrder();
        revengeFriendPanel.SetFriendType(tab);
    }

    protected override void BeginAnew()
    {
        StopWaiting();
        (isTweenPathPlaying, curAttackPosIndex) = (false, NoTarget);
        curTempShipItem?.ShowEffectSelect(false);
        EndTurn();
        OnActClickAtkPlayer(null, PET_FRIEND_TYPE.Null);
    }

    /// <summary>The place of the ship at which a flight aims; none for other flights.</summary>
    private static int? TargetOf(PLAY_TYPE flight) => flight switch
    {
        >= PLAY_TYPE.Ak_Centre and <= PLAY_TYPE.Ak_Right => flight - PLAY_TYPE.Ak_Centre,
        >= PLAY_TYPE.Ak_Centre_Shield and <= PLAY_TYPE.Ak_Right_Shield => flight - PLAY_TYPE.Ak_Centre_Shield,
        _ => null,
    };

    private static void playAtkShipEffect(PetShipItem? ship, Vector3 destination, int sortingOrder) => ship?.FlyTo(destination, sortingOrder);

    private void LoadModels()
    {
        if (areModelsAsked)
        {
            OnModelLoaded(petAn);
            return;
        }

        areModelsAsked = true;
        petAn.Load();
        dangongAn.Load();
    }

    private void OnModelLoaded(GameUIModel model)
    {
        // They may still be there from the last time.
        curLoadIndex = (petAn.Actor ? 1 : 0) + (dangongAn.Actor ? 1 : 0);
        if (curLoadIndex == MODEL_COUNT && Frame!.RealShow)
            PlayPetPigAttackAn(PLAY_TYPE.Appear);
    }

    private void OnSCSCShipSteal(object message)
    {
        // An offer that comes after the player has aimed would change whom the pig hits.
        if (message is not SCShipSteal offer || isTweenPathPlaying)
            return;

        listDShipStealInfo = offer.InfoList ?? [];
        foreach (var ship in Ships)
            ship.Offer(listDShipStealInfo);
        ShowOffer(offer.Num, listDShipStealInfo.Count);
    }

    private void Aim(PetShipItem target)
    {
        if (isTweenPathPlaying || IsPigAppearing || petAn.CurPlayType != PLAY_TYPE.Appear || !MayRaid())
            return;

        target.IsVisibleShip = false;
        target.ShowEffectSelect(true);
        (isTweenPathPlaying, curAttackPosIndex, curTempShipItem) = (true, target.IndexNum, target);
        foreach (var ship in Ships)
            ship.IsCanClick = false;
        Ask(new CSShipAttachCheckGuard { Humanid = listDShipStealInfo[target.IndexNum].HumanID });
    }

    private void Ask(IMessageBase request)
    {
        answerTimer.After(Patience, GiveUp);
        Send(request);
    }

    private void StopWaiting()
    {
        isAnswerDue = false;
        answerTimer.Cancel();
    }

    /// <summary>The player may go. If he stays and the answer still comes, the raid goes on.</summary>
    private void GiveUp()
    {
        btnClose?.SetGray(false);
        Events.UITips.ShowTextTipsinCenter.SafeInvoke(LocaleMod.GetString("RaidNoAnswer"));
    }

    private void OnSCShipAttachCheckGuard(object message)
    {
        // An answer to what was asked before the screen was last left shoots no pig.
        if (message is not SCShipAttachCheckGuard answer || !isTweenPathPlaying)
            return;

        var flight = curAttackPosIndex is >= 0 and <= 2
            ? (answer.IsGuard ? PLAY_TYPE.Ak_Centre_Shield : PLAY_TYPE.Ak_Centre) + curAttackPosIndex
            : PLAY_TYPE.Ak_Centre;
        StopWaiting();
        curAttackPosIndex = NoTarget;
        btnClose?.SetGray(true);
        GameSoundMod.AddSound(FlightSound);
        PlayPetPigAttackAn(flight);
    }

    private void PlayPetPigAttackAn(PLAY_TYPE type)
    {
        if (!petAn.Actor || !dangongAn.Actor)
            return;

        if (type == PLAY_TYPE.Appear)
        {
            IsPigAppearing = true;
            GameSoundMod.AddSound("pig_sound_dangong.wav");
        }

        dangongAn.playAn(type);
        petAn.playAn(type);
    }

    private void OnFlightEnded(PLAY_TYPE flight)
    {
        if (flight == PLAY_TYPE.Appear)
        {
            IsPigAppearing = false;
            btnClose?.SetGray(false);
            GameSoundMod.AddSound("pig_sound_dangong2.wav");
        }
        else if (TargetOf(flight) is { } target)
        {
            curTempShipItem?.ShowEffectSelect(false);
            curTempShipItem?.PlayHit();
            if (flight <= PLAY_TYPE.Ak_Right)
                GameSoundMod.AddSound("pig_sound_jizhong.wav");
            sendShipAttach(target);
        }
        else if (flight is >= PLAY_TYPE.Ak_Centre_Failed and <= PLAY_TYPE.Ak_Right_Failed)
        {
            curTempShipItem?.ShowEffectHitShield(false);
            OnActAwardPanelClose();
            GameSoundMod.AddSound("pig_sound_hudun.wav");
        }
    }

    private void sendShipAttach(int target) =>
        Ask(new CSShipAttack { HumanID = listDShipStealInfo.ElementAtOrDefault(target)?.HumanID ?? Anybody, Type = (int)attactFormType });

    private void OnSCShipAttack(object message)
    {
        // The outcome of a shot that the player did not wait for is none of this turn.
        if (message is not SCShipAttack outcome || curAttackPosIndex != NoTarget || !isTweenPathPlaying)
            return;

        StopWaiting();
        UseUpTry();
        var target = TargetOf(petAn.CurPlayType);
        if (target is { } place)
            curTempShipItem = Ships[place];

        if (outcome is { Result: true, IsGuard: false })
            Win(outcome.Cion);
        else
            Lose(PLAY_TYPE.Ak_Centre_Failed + target, outcome.IsGuard);
    }

    private void Lose(PLAY_TYPE? wayBack, bool isGuarded)
    {
        btnClose?.SetGray(false);
        isTweenPathPlaying = false;
        if (wayBack is not { } flight)
            return;

        if (isGuarded)
            curTempShipItem?.ShowEffectHitShield(true);
        PlayPetPigAttackAn(flight);
    }

    private void Win(int coins)
    {
        var ship = curTempShipItem;
        awardPanel.setCoinCount(coins);
        ship?.ShowEffectHitBomb(true);
        timers.After(SmokeDelay, () => ship?.ShowEffectHitSmoking(true));
        timers.After(PrizeDelay, () =>
        {
            playAtkShipTweenMove();
            playAtkShipEffect(ship, awardPanel.Roo3D!.Position, GetPetShipItemMaxSortingOrder() + 1);
            ship?.ShowEffectHitBomb(false);
            ship?.ShowEffectHitSmoking(false);
        });
        timers.After(AwardDelay, () =>
        {
            isTweenPathPlaying = false;
            awardPanel.Visible = true;
            awardPanel.CanvasSortingOrder = GetPetShipItemMaxSortingOrder();
            GameSoundMod.AddSound("pig_sound_jinbi.wav");
        });
    }

    /// <summary>The ships that were not hit make off.</summary>
    private void playAtkShipTweenMove()
    {
        switch (petAn.CurPlayType)
        {
            case PLAY_TYPE.Ak_Right:
                shipItemOne.PlayTween(-OutOfSight);
                shipItemTwo.PlayTween(-OutOfSight);
                break;
            case PLAY_TYPE.Ak_Left:
                shipItemOne.PlayTween(OutOfSight);
                shipItemThree.PlayTween(OutOfSight);
                break;
            case PLAY_TYPE.Ak_Centre when shipItemTwo.Visible || shipItemThree.Visible:
                shipItemTwo.PlayTween(-OutOfSight);
                shipItemThree.PlayTween(OutOfSight);
                break;
        }
    }

    private void OnActAwardPanelClose()
    {
        EndTurn();
        if (pigCount < 1)
            CloseFrame();
        else
            OnActClickAtkPlayer(null, PET_FRIEND_TYPE.Null);
    }

    private void EndTurn()
    {
        btnClose?.SetGray(false);
        curTempShipItem?.FlyBack();
        curTempShipItem = null;
    }

    /// <summary>Begins a turn, against that player if there is one.</summary>
    private void OnActClickAtkPlayer(DShipStealInfo? target, PET_FRIEND_TYPE list)
    {
        (IsPigAppearing, attactFormType) = (true, list);
        // Those that are still seen are no targets of this turn.
        foreach (var ship in Ships)
            ship.IsCanClick = false;
        // The clouds hide that the pig leaves its sling, or the flight that it was on.
        petAn.Leave();
        curTempShipItem?.ShowEffectHitShield(false);
        Send(new CSShipSteal { HumanID = target?.HumanID ?? Anybody });
        Events.UICloud.PlayLeaveForPetPigAni.SafeInvoke(true);
        timers.After(CloudsTime, () =>
        {
            Events.UICloud.HideCloud.SafeInvoke();
            PlayPetPigAttackAn(PLAY_TYPE.Appear);
        });
    }
}
