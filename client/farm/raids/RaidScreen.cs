using System.Globalization;
using msg;
using Utils;

namespace BrixGame;

/// <summary>What the screens of pig and dragon have in common: tries that are left, the two lists, and the way home.</summary>
/// <param name="canPause">Whether its timers are held with the game.</param>
public abstract class RaidScreen(bool canPause) : UILogicBase
{
    /// <summary>In the place of a player's id: whoever the server finds.</summary>
    protected const long Anybody = -1;

    protected const int NoTarget = -1;
    protected const string FlightSound = "pig_sound_fei.wav";

    // The number of the text that says so.
    private const int NoTries = 10115;

    /// <summary>All that the screen waits for; nothing of it outlives the screen.</summary>
    protected readonly Timeouts timers = new(canPause);

    protected GameButton? btnClose, btnFriend, btnRevenge;

    /// <summary>Tries that are left.</summary>
    protected int pigCount;

    /// <summary>From the tap on a target to the end of its show.</summary>
    protected bool isTweenPathPlaying;

    /// <summary>The next turn has not begun yet.</summary>
    protected bool IsPigAppearing;

    protected int curAttackPosIndex = NoTarget;
    protected PET_FRIEND_TYPE attactFormType = PET_FRIEND_TYPE.Null;

    /// <summary>Models that have loaded since the screen was shown.</summary>
    protected int curLoadIndex;

    /// <summary>The server has been asked something, and has not answered yet.</summary>
    protected bool isAnswerDue;

    private GameLabel? lbNum;
    private GameUIComponent? nobody;
    private long dayOfOffer;

    /// <summary>The server's day: each one brings new tries.</summary>
    private static long Today => TimeUtil.GetServerTime() / (24 * 60 * 60_000);

    public override void OnInit()
    {
        base.OnInit();
        btnClose = Make<GameButton>("Main:Bottom:ReturnBtn");
        btnClose?.SetClickPlaySound("ui_sound_open.wav");
        btnClose?.AddClickCallBack(onClickClose);
        btnFriend = Make<GameButton>("Main:Top:bg:FriendBtn");
        btnFriend?.AddClickCallBack(_ => AskForList(PET_FRIEND_TYPE.Friend));
        btnRevenge = Make<GameButton>("Main:Top:bg:RevengeBtn");
        btnRevenge?.AddClickCallBack(_ => AskForList(PET_FRIEND_TYPE.Revenge));
        lbNum = Make<GameLabel>("Main:Bottom:Num");
        lbNum?.Text = "";
        nobody = Make<GameUIComponent>("Main:Nobody");
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        MsgHandler.Reg(MsgDef.SCInitData, OnLineBack);
    }

    public override void OnHide()
    {
        base.OnHide();
        MsgHandler.UnReg(MsgDef.SCInitData, OnLineBack);
        timers.Cancel();
        nobody?.Visible = false;
        (curLoadIndex, curAttackPosIndex) = (0, NoTarget);
        Functions.UI.HideUI("UI-WeiYang");
        Functions.UI.ShowUI("UI-Main");
        Events.UICloud.PlayLeaveForPetPigAni.SafeInvoke(true);
    }

    public override void Dispose()
    {
        timers.Cancel();
        btnClose?.ClearClickCallback();
        btnFriend?.ClearClickCallback();
        btnRevenge?.ClearClickCallback();
        base.Dispose();
    }

    /// <summary>Tells the player with the text of that number why there is no raid; always answers false.</summary>
    protected static bool Refuse(int text)
    {
        Events.UITips.ShowTextTipsinCenter.SafeInvoke(ConfStr.Get(text)?.strContent ?? "");
        return false;
    }

    protected abstract void ShowList(PET_FRIEND_TYPE tab);

    /// <summary>Gives up the turn that waits for the server, and begins another.</summary>
    protected abstract void BeginAnew();

    /// <summary>Whether a raid can begin. If not, the player reads why.</summary>
    protected virtual bool MayRaid()
    {
        if (pigCount > 0 || dayOfOffer == Today)
            return pigCount > 0 || Refuse(NoTries);

        // New tries have come since, and the server tells how many.
        BeginAnew();
        return false;
    }

    protected void Send(IMessageBase request)
    {
        isAnswerDue = true;
        Functions.Net.Send.SafeInvoke(request);
    }

    /// <summary>The server has told how many tries are left, and how many targets it has found.</summary>
    protected void ShowOffer(int tries, int targets)
    {
        (isAnswerDue, dayOfOffer) = (false, Today);
        ShowTries(tries);
        nobody?.Visible = targets == 0;
    }

    protected void UseUpTry() => ShowTries(Math.Max(pigCount - 1, 0));

    private void ShowTries(int tries)
    {
        pigCount = tries;
        lbNum?.Text = "X " + tries.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>What was asked on a line that broke will never be answered.</summary>
    private void OnLineBack(object message)
    {
        if (isAnswerDue)
            BeginAnew();
    }

    private void AskForList(PET_FRIEND_TYPE tab)
    {
        if (!isTweenPathPlaying)
            ShowList(tab);
    }
}
