/*
 * Runs the dragon's raid in turns, each from the server's offer of farms to a result. RefreshImpl
 * resets the stage and asks for targets, OnSCBuildStealMatch fills the three farms, and
 * OnClickAttack asks the server for the outcome. OnSCBuilsSteal then starts a chain of timers:
 * flight, clouds, result clip and result panel, whose button leads back to RefreshImpl.
 * isTweenPathPlaying is true from the tap to that reset and decides which taps and messages count.
 * The clip lengths that PlayPetPigAttackAn returns set the pace of the chain.
 */
using msg;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>The dragon's raid: it flies to one of three farms, and comes back with some of the crop or with a headache.</summary>
/// <remarks>The screen's parameter is the id of the building that the dragon starts from.</remarks>
[UILogicHandler(Template)]
public class StealCrop() : RaidScreen(canPause: true)
{
    public const string Template = "UI-toucai";

    private const int Fields = (int)EBuildStealType.BST_FARM, PlaneDistance = 50, GranaryFull = 10104;

    /// <summary>Seconds until the clouds have closed over a farm, and of rest after the dragon's last move.</summary>
    private const float CloudsTime = 1.2f, Breath = 0.1f;

    /// <summary>The dragon's order on the stage: a new level and what it brings are shown in front of it.</summary>
    private const int BelowRewards = ScreenOrder.Rewards - 1;

    /// <summary>The clips of the dragon's way over the screen. Its body has clips of the same names.</summary>
    private static readonly Dictionary<DragonAnimation, string> DragonAnimations = new()
    {
        [DragonAnimation.Appear] = "0207-chongwuyilong-03@chuchang",
        [DragonAnimation.Center] = "0207-chongwuyilong-03@gongji1",
        [DragonAnimation.Left] = "0207-chongwuyilong-03@gongji2",
        [DragonAnimation.Right] = "0207-chongwuyilong-03@gongji3",
        [DragonAnimation.Win] = "0207-chongwuyilong-03@chenggong",
        [DragonAnimation.Fail] = "0207-chongwuyilong-03@shibai",
    };

    /// <summary>
    /// Times only the change to the resting model, apart from timers, so that a new clip can cancel
    /// it without breaking the raid's chain of steps.
    /// </summary>
    private readonly Timeouts landing = new(canPause: true);
    private long _buildingId;
    private List<DBuildStealHumanInfo> listDShipStealInfo = [];
    private StealRevengeFriendPanel revengeFriendPanel = null!;
    private StealHumanItem shipItemOne = null!, shipItemTwo = null!, shipItemThree = null!;
    private StealHumanItem? curTempShipItem;
    private GameUIComponent dragon_guc = null!, skeletonDragon_guc = null!, cloud_guc = null!;
    private GameUIComponent end_guc = null!, success_guc = null!, fail_guc = null!;
    private ClipPlayer dragonPathAnimation = null!, dragonActionAnimation = null!;
    private GameButton closeEndBtn = null!;
    private GameImage? reward_img;
    private GameRichText? reward_txt;

    public enum DragonAnimation
    {
        Appear,
        Center,
        Left,
        Right,
        Win,
        Fail,
    }

    /// <summary>
    /// The order fixes each farm's IndexNum, and with it both the entry of the offer that it gets
    /// and the clip that flies there: 0 Center, 1 Left, 2 Right.
    /// </summary>
    private StealHumanItem[] Houses => [shipItemOne, shipItemTwo, shipItemThree];

    public override void OnInit()
    {
        base.OnInit();
        revengeFriendPanel = Make<StealRevengeFriendPanel>("Choose")!;
        revengeFriendPanel.Visible = false;
        shipItemOne = Make<StealHumanItem>("dao01")!;
        shipItemTwo = Make<StealHumanItem>("dao02")!;
        shipItemThree = Make<StealHumanItem>("dao03")!;
        foreach (var (index, house) in Houses.Index())
            (house.IndexNum, house.OnActCick) = (index, OnClickAttack);

        dragon_guc = Make<GameUIComponent>("Dragon")!;
        dragonPathAnimation = dragon_guc.GetComponent<ClipPlayer>()!;
        dragonActionAnimation = dragon_guc.sceneObject!.Child("0207-chongwuyilong-03")!.Get<ClipPlayer>()!;
        skeletonDragon_guc = Make<GameUIComponent>("Dragon:0207-chongwuyilong-04")!;
        cloud_guc = Make<GameUIComponent>("yun")!;

        end_guc = Make<GameUIComponent>("End")!;
        success_guc = Make<GameUIComponent>("End:win")!;
        fail_guc = Make<GameUIComponent>("End:fail")!;
        reward_img = Make<GameImage>("End:win:Image:plant:icon");
        reward_txt = Make<GameRichText>("End:win:Image:plant");
        closeEndBtn = Make<GameButton>("End:Button")!;
        closeEndBtn.AddClickCallBack(ReOpen);
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        // The parameter has to be a boxed long: null or an int would throw here.
        _buildingId = (long)param!;
        // The handlers are in place before RefreshImpl asks, and OnHide takes away the same three,
        // so that a second showing does not handle a message twice.
        revengeFriendPanel.OnActClickAtk += OnActClickAtkPlayer;
        MsgHandler.Reg(MsgDef.SCBuildStealMatch, OnSCBuildStealMatch);
        MsgHandler.Reg(MsgDef.SCBuildSteal, OnSCBuilsSteal);
        RefreshImpl();
    }

    public override void OnHide()
    {
        MsgHandler.UnReg(MsgDef.SCBuildStealMatch, OnSCBuildStealMatch);
        MsgHandler.UnReg(MsgDef.SCBuildSteal, OnSCBuilsSteal);
        revengeFriendPanel.OnActClickAtk -= OnActClickAtkPlayer;
        landing.Cancel();
        (dragon_guc.Visible, revengeFriendPanel.Visible) = (false, false);
        base.OnHide();
    }

    public override void Dispose()
    {
        closeEndBtn.RemoveClickCallBack(ReOpen);
        base.Dispose();
    }

    protected override void ShowList(PET_FRIEND_TYPE tab)
    {
        revengeFriendPanel.Visible = true;
        revengeFriendPanel.SetFriendType(tab);
    }

    protected override void BeginAnew() => RefreshImpl();

    /// <summary>What the dragon brings has to fit into the granary.</summary>
    protected override bool MayRaid() =>
        base.MayRaid() && (PlayerInfo.Instance.GranaryDepotCount < PlayerInfo.Instance.GranaryDepotMaxCount || Refuse(GranaryFull));

    private void sendShipSteal(long player) => Send(new CSBuildStealMatch { HumanID = player, BuildType = Fields });

    /// <summary>Clears the stage and asks for three farms.</summary>
    private void RefreshImpl()
    {
        btnClose?.SetGray(false);
        MoveDragonOrder(up: false);
        SetPlaneDistance(PlaneDistance);
        (IsPigAppearing, isTweenPathPlaying, curAttackPosIndex, attactFormType) = (false, false, NoTarget, PET_FRIEND_TYPE.Null);
        (end_guc.Visible, success_guc.Visible, fail_guc.Visible, dragon_guc.Visible) = (false, false, false, false);
        foreach (var house in Houses)
            house.ShowEffect(false);
        // The flags have to be reset by now, as an offer that finds isTweenPathPlaying true is
        // dropped.
        sendShipSteal(Anybody);
    }

    /// <param name="up">Whether the dragon is drawn over the result's panel too.</param>
    private void MoveDragonOrder(bool up)
    {
        foreach (var renderer in dragon_guc.GetComponents<Renderer>())
        {
            (renderer.SortingLayer, renderer.SortingOrder) = (0, up ? 10001 : BelowRewards);
            renderer.Material?.Queue = up ? 4000 : 2000;
        }
    }

    /// <summary>Answers how many seconds it takes.</summary>
    private float PlayPetPigAttackAn(DragonAnimation move)
    {
        var clip = DragonAnimations[move];
        // A tap can be answered while the dragon is still appearing; the landing left from that
        // clip would otherwise swap in the resting model in mid-flight.
        landing.Cancel();
        ShowDragon(isMoving: true);
        dragon_guc.Visible = true;
        Restart(dragonPathAnimation, clip);
        Restart(dragonActionAnimation, clip);
        // The path's clip sets the time, not the body's; if the path has no such clip the answer
        // is 0, and the next step follows without a wait.
        return dragonPathAnimation[clip]?.Length ?? 0;

        static void Restart(ClipPlayer player, string clip)
        {
            player.Stop();
            player.Play(clip);
            player.Sample();
        }
    }

    private void ShowDragon(bool isMoving)
    {
        skeletonDragon_guc.Visible = !isMoving;
        dragonActionAnimation.SceneObject.SetActive(isMoving);
    }

    private void OnSCBuildStealMatch(object message)
    {
        // An offer that comes after the player has chosen would change where the dragon flies.
        if (message is not SCBuildStealMatch offer || isTweenPathPlaying)
            return;

        landing.After(PlayPetPigAttackAn(DragonAnimation.Appear), () => ShowDragon(isMoving: false));
        (listDShipStealInfo, IsPigAppearing) = (offer.InfoList ?? [], false);
        // Each farm takes the entry at its own IndexNum: with two targets, farms 0 and 1 show them
        // and farm 2 hides. A null list has become an empty one, which hides all three.
        foreach (var house in Houses)
            house.Offer(listDShipStealInfo);
        ShowOffer(offer.Num, listDShipStealInfo.Count);
    }

    private void OnClickAttack(StealHumanItem target)
    {
        // MayRaid comes last because it acts: it may show a refusal or begin a new turn, which a
        // tap during a flight must not do.
        if (isTweenPathPlaying || IsPigAppearing || !MayRaid())
            return;

        target.IsVisibleShip = false;
        (isTweenPathPlaying, curAttackPosIndex, curTempShipItem) = (true, target.IndexNum, target);
        foreach (var house in Houses)
            house.IsCanClick = false;
        // Offer lets a farm be tapped only if it has an owner, so Dinfo is set here. Should the
        // line break before the answer, OnLineBack gives the turn up through BeginAnew.
        Send(new CSBuildSteal { HumanID = target.Dinfo!.HumanID, BuildType = Fields, BuildId = _buildingId });
    }

    private void OnSCBuilsSteal(object message)
    {
        // The outcome of a flight that the player did not wait for sends no dragon.
        if (message is not SCBuildSteal outcome || !isTweenPathPlaying)
            return;

        // From here on a restored line must not restart the turn, or RefreshImpl would clear the
        // stage under a running flight.
        isAnswerDue = false;
        var seconds = PlayPetPigAttackAn(curAttackPosIndex switch
        {
            1 => DragonAnimation.Left,
            2 => DragonAnimation.Right,
            _ => DragonAnimation.Center,
        });
        GameSoundMod.AddSound(FlightSound);
        btnClose?.SetGray(true);
        timers.After(seconds, () => OnPlayAttackFinish(outcome));
    }

    private void OnPlayAttackFinish(SCBuildSteal outcome)
    {
        // Won or lost, the try is counted off here without asking the server; the next offer
        // brings its own count.
        UseUpTry();
        (cloud_guc.Visible, dragon_guc.Visible) = (true, false);
        curTempShipItem?.ShowEffect(true);
        GameSoundMod.AddSound("building_sound_leaves.wav");
        if (outcome is { Result: true, ItemList: [var loot, ..] })
        {
            reward_img?.Sprite = ConfItem.Get(loot.Id)?.Icon ?? "";
            reward_txt?.Text = ":fcx" + UiKitUtils.GetNumImage("fc", loot.Num);
        }

        Events.UICloud.PlayLeaveForPetPigAni.SafeInvoke(false);
        timers.After(CloudsTime, outcome.Result ? PlayWin : PlayFail);
    }

    private void PlayWin() => PlayResult(DragonAnimation.Win, "ui_sound_levelup.wav", ShowSuccess);

    private void PlayFail() => PlayResult(DragonAnimation.Fail, "scene_sound_fail.wav", ShowFail);

    private void PlayResult(DragonAnimation move, string sound, Action show)
    {
        (end_guc.Visible, closeEndBtn.Enable) = (true, false);
        MoveDragonOrder(up: true);
        GameSoundMod.AddSound(sound);
        // The clip starts while the argument is worked out, and its length delays the panel: a
        // clip of 2 seconds brings it after 2.1. The call also shows the dragon again, which
        // OnPlayAttackFinish had hidden.
        timers.After(PlayPetPigAttackAn(move) + Breath, show);
    }

    private void ShowSuccess() => ShowResult(isWon: true);

    private void ShowFail() => ShowResult(isWon: false);

    private void ShowResult(bool isWon)
    {
        (dragon_guc.Visible, closeEndBtn.Enable) = (false, true);
        (end_guc.Visible, success_guc.Visible, fail_guc.Visible) = (true, isWon, !isWon);
    }

    private void ReOpen(SceneObject sender)
    {
        // The button is disabled from the start of the result clip until ShowResult, so a tap
        // cannot cut that clip short.
        if (!closeEndBtn.Enable)
            return;

        Events.UICloud.PlayLeaveForPetPigAni.SafeInvoke(true);
        RefreshImpl();
        // RefreshImpl leaves pigCount alone, so this still sees what UseUpTry left: after the last
        // try, 1 has become 0 and the screen closes.
        if (pigCount == 0)
            CloseFrame();
    }

    private void OnActClickAtkPlayer(DBuildStealHumanInfo? target, PET_FRIEND_TYPE list)
    {
        (IsPigAppearing, attactFormType) = (true, list);
        // Taps on farms are shut out until the new offer clears IsPigAppearing. A pick without a
        // target asks for Anybody, -1.
        sendShipSteal(target?.HumanID ?? Anybody);
    }
}
