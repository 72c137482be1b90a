/*
 * Draws one achievement entry in a list row that can be filled again with another entry. OnInit
 * finds the widgets by path, and UpdateInfo then copies an entry into them and sets State, which
 * switches between the date, the collect button and the underway label. A tap on the button goes
 * out through OnActClickGet with the row itself, so its owner reads AchievementInfo to learn which
 * entry was meant. Widgets are null until OnInit has run, so values set earlier are not drawn.
 */
using System.Numerics;
using msg;
using Stage;

namespace BrixGame;

/// <summary>A row of the book of achievements: how far the player has come, and what waits at the end.</summary>
public sealed class AchievementItemUI : GameUIComponent
{
    private const float PulseSeconds = 0.5f, PulseScale = 1.2f;

    public Action<AchievementItemUI>? OnActClickGet;

    private GameImage? imgIcon, imgProgressBar, imgReceived;
    private GameImage?[] imgAwardIcon = [];
    private GameLabel?[] lbAwardNum = [];
    private GameLabel? lbName, lbDes, lbProgress, lbTime, lbUnderway;
    private GameUIComponent? uiAwardRoot;
    private GameButton? btnGet;
    private AchievementStars? stars;
    private TweenScale? twScale;
    private AchievementInfo? aInfo;
    private EAchievementState curState;

    public AchievementInfo? AchievementInfo => aInfo;

    public int StarCount { set => stars?.StarCount = value; }

    public EAchievementState State
    {
        get => curState;
        // Stores the value even if the enum does not define it, but the widgets then keep the look
        // of the former state. The awards stay in view for both unfinished states and give way to
        // the date once all is collected.
        set
        {
            curState = value;
            if (!Enum.IsDefined(value))
                return;

            lbTime?.Visible = value == EAchievementState.FINISH;
            imgReceived?.Visible = value == EAchievementState.FINISH;
            btnGet?.Visible = value == EAchievementState.UNRECEIVED;
            twScale?.Enabled = value == EAchievementState.UNRECEIVED;
            lbUnderway?.Visible = value == EAchievementState.UNDERWAY;
            uiAwardRoot?.Visible = value != EAchievementState.FINISH;
        }
    }

    /// <summary>
    /// The entry is stored and its awards are drawn before the check. An entry without a record or
    /// terms therefore changes the award slots, while name, progress, stars and state stay as they
    /// were.
    /// </summary>
    public void UpdateInfo(AchievementInfo? info)
    {
        aInfo = info;
        ShowAwards(info?.GetAwardInfoByLayer() ?? []);
        if (info is not { DInfo: { } record, ConfAchievement: { } terms })
            return;

        imgIcon?.Sprite = terms.Icon;
        lbName?.Text = terms.Name;
        lbDes?.Text = info.Des;
        lbProgress?.Text = record.Progress.OutOf(info.TargetValue);
        imgProgressBar?.FillAmmount = record.Progress.ShareOf(info.TargetValue);
        State = record.State;
        // While an entry is underway, its current layer is not yet reached: layer 2 underway
        // lights one star, layer 3 finished lights three.
        StarCount = AchievementStars.CountOf(record);
        lbTime?.Text = info.Time;
    }

    /// <summary>Where an award is shown; none for a slot that the row does not have.</summary>
    public Transform? GetAwardIconTransform(int slot) => imgAwardIcon.ElementAtOrDefault(slot)?.Widget;

    protected override void OnInit()
    {
        base.OnInit();
        imgIcon = Make<GameImage>("Image:TextRoot:Left:ImaValue");
        stars = new AchievementStars(
            Make<GameImage>("Image:TextRoot:Left:Star:StarValue1"),
            Make<GameImage>("Image:TextRoot:Left:Star:StarValue2"),
            Make<GameImage>("Image:TextRoot:Left:Star:StarValue3"));
        lbName = Make<GameLabel>("Image:TextRoot:Centre:Name");
        lbDes = Make<GameLabel>("Image:TextRoot:Centre:Condition");
        lbProgress = Make<GameLabel>("Image:TextRoot:Centre:ScheduleBottom:Scheduletop:Value");
        imgProgressBar = Make<GameImage>("Image:TextRoot:Centre:ScheduleBottom:Scheduletop");
        uiAwardRoot = Make<GameUIComponent>("Image:TextRoot:Right:Award");
        imgAwardIcon =
        [
            Make<GameImage>("Image:TextRoot:Right:Award:AwardIm1"),
            Make<GameImage>("Image:TextRoot:Right:Award:AwardIm2"),
            Make<GameImage>("Image:TextRoot:Right:Award:AwardIm3"),
        ];
        lbAwardNum =
        [
            Make<GameLabel>("Image:TextRoot:Right:Award:AwardValue1"),
            Make<GameLabel>("Image:TextRoot:Right:Award:AwardValue2"),
            Make<GameLabel>("Image:TextRoot:Right:Award:AwardValue3"),
        ];
        lbTime = Make<GameLabel>("Image:TextRoot:Right:Time");
        lbUnderway = Make<GameLabel>("Image:TextRoot:Right:Underway");
        imgReceived = Make<GameImage>("Image:TextRoot:Right:Image");
        btnGet = Make<GameButton>("Image:TextRoot:Right:Button");
        // Added once per row. It reads OnActClickGet at the moment of the tap, so the owner may
        // replace the handler at any time.
        btnGet?.AddClickCallBack(_ => OnActClickGet?.Invoke(this));
        twScale = btnGet is null ? null : PulseOf(btnGet.sceneObject!);
    }

    private static TweenScale PulseOf(SceneObject button)
    {
        var pulse = button.GetOrAdd<TweenScale>();
        (pulse.style, pulse.duration) = (UITweener.Style.PingPong, PulseSeconds);
        (pulse.from, pulse.to) = (Vector3.One, new Vector3(PulseScale));
        // The pulse rests until State becomes UNRECEIVED, when the button swings between its own
        // size and 1.2 times that.
        pulse.Enabled = false;
        return pulse;
    }

    private void ShowAwards(List<AwardInfo> awards)
    {
        // Runs over the slots and not the awards, so that slots left from a former entry are
        // emptied and hidden. One award fills slot 0 and hides 1 and 2; a fourth award would have
        // no slot. Both arrays share the index and must be equally long.
        for (var i = 0; i < imgAwardIcon.Length; i++)
        {
            var award = awards.ElementAtOrDefault(i);
            imgAwardIcon[i]?.Sprite = award?.Icon ?? "";
            lbAwardNum[i]?.Text = award?.num.Written();
            imgAwardIcon[i]?.Visible = award is not null;
            lbAwardNum[i]?.Visible = award is not null;
        }
    }
}
