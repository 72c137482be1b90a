/*
 * Runs one screen in two layouts, chosen by whether the player is at a neighbour's house. OnShow
 * loads the message into VoiceKey and VoiceTimelong, then either shows the page for it or plays it
 * to a visitor in a popup that slides away by itself. Both ways of hearing it go through Play.
 * Delayed steps wait in TimerMod, so OnHide must remove those still pending, besides stopping the
 * voice and any recording.
 */
using BrixGame.Events;
using Stage;

namespace BrixGame;

/// <summary>The voice house's screen: at home the message is recorded and heard again, a visitor just hears it.</summary>
/// <remarks>It is opened with the text that the house keeps.</remarks>
[UILogicHandler(Template)]
public sealed partial class VoiceMessageUILogic : UILogicBase
{
    public const string Template = "UI-VoiceMessage";

    private const string Playing = "yuyin-anniu01.png", Resting = "yuyin-anniu02.png";
    private const float FullVolume = 10, SlideSeconds = 1, ShortestVisit = 3;

    /// <summary>
    /// An empty key means that there is no message, and it is tested before playing. Both fields
    /// are static and outlast a closing, so OnShow sets them afresh.
    /// </summary>
    private static string VoiceKey = "";
    private static int VoiceTimelong;

    private GameUIComponent? RecordRoot, RecordVoiceInfo, PlayVoiceInfo, InitialVoiceInfo, AnimatioProgress;
    private GameButton? PlayVoiceBtn, CloseMe, CloseMeOther;
    private GameImage? PlayVoiceBtnImage;
    private GameLabel? VoiceTimeLongText, NeighborRecordVoiceTimeLength;
    private TweenProgressBarValue? tweenPlayVoiceProgressBar;
    private TweenPosition? NeighborTweenPosition;
    private AnimatedImage? animationImage;
    private bool isShowCloseTween;

    private static bool IsVisit => PlayerInfo.Instance.NeighborId != PlayerInfo.InvalidNeighborId;

    public override void OnInit()
    {
        RecordRoot = Make<GameUIComponent>("bg");
        RecordVoiceInfo = Make<GameUIComponent>("bg:Center01");
        PlayVoiceInfo = Make<GameUIComponent>("bg:Center02");
        InitialVoiceInfo = Make<GameUIComponent>("bg:Center03");
        tweenPlayVoiceProgressBar = Make<GameUIComponent>("bg:Center02:ProgressBar")?.GetComponent<TweenProgressBarValue>();
        // The same object is fetched twice: as a button for its clicks and as an image for the
        // sprite swap.
        PlayVoiceBtn = Make<GameButton>("bg:Center02:Button01");
        PlayVoiceBtnImage = Make<GameImage>("bg:Center02:Button01");
        VoiceTimeLongText = Make<GameLabel>("bg:Center02:Text02");
        CloseMe = Make<GameButton>("bg:CloseButton");
        CloseMeOther = Make<GameButton>("CloseBtn");
        PlayVoiceBtn?.AddClickCallBack(PlayVoiceBtnFun);
        CloseMe?.AddClickCallBack(onClickClose);
        CloseMeOther?.AddClickCallBack(onClickBack);

        AnimatioProgress = Make<GameUIComponent>("Animation");
        NeighborTweenPosition = AnimatioProgress?.GetComponent<TweenPosition>();
        NeighborRecordVoiceTimeLength = Make<GameLabel>("Animation:Center02:Text02");
        animationImage = Make<GameImage>("Animation:Center02:yuyin:Image")?.GetComponent<AnimatedImage>();
        AnimatioProgress?.SetVisible(false);
        InitRecorder();
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        isShowCloseTween = false;
        // This comes before the tests below, which read VoiceKey. A parameter that is not a string
        // goes in as null.
        Hold(VoiceMessage.FromHouse(param as string));
        CloseMeOther?.SetVisible(!IsVisit);
        RecordRoot?.SetVisible(!IsVisit);
        AnimatioProgress?.SetVisible(IsVisit && VoiceKey.Length > 0);
        if (!IsVisit)
            ShowHeldMessage();
        else if (VoiceKey.Length > 0)
            PlayToVisitor();
        else
            Hide();
    }

    public override void OnHide()
    {
        base.OnHide();
        if (isRecording)
            CancelRecording();
        PlatformSDK.Instance.StopPlayingVoice();
        // A timer left waiting would act on the next opening: CloseMeFun, set for an 8-second
        // message that is left at second 2, would close whatever the screen shows 6 seconds later.
        TimerMod.RemoveTimeaction(PlayVoiceEnd);
        TimerMod.RemoveTimeaction(CloseMeFun);
        TimerMod.RemoveTimeaction(Hide);
    }

    public override void onClickClose(SceneObject sceneObject) => CloseMeFun();

    public override void Dispose()
    {
        base.Dispose();
        DisposeRecorder();
    }

    /// <summary>
    /// No message becomes an empty key and 0 seconds, so the readers of these fields need no null
    /// test.
    /// </summary>
    private static void Hold(VoiceMessage? message) => (VoiceKey, VoiceTimelong) = (message?.Key ?? "", message?.Seconds ?? 0);

    private static void Hide() => Functions.UI.HideUI(Template);

    private static void Play()
    {
        // The setting is read and scaled at each playing: 0.5 becomes 5, and a changed setting
        // counts from the next play.
        PlatformSDK.Instance.SetRecordVolume(SettingMod.Instance.GetVolumeValue(SETTING_PARAM.Key_Voice) * FullVolume);
        PlatformSDK.Instance.PlayVoice(VoiceKey);
    }

    private static void Run(FloatTween? tween, float from, float to, float seconds)
    {
        if (tween is null)
            return;

        (tween.from, tween.to, tween.duration) = (from, to, seconds);
        AnimUtil.ResetAndPlayForward(tween);
    }

    private void ShowPage(GameUIComponent? shown)
    {
        // Pages are compared by identity, so one pass shows the wanted page and hides the other
        // two.
        foreach (var page in (GameUIComponent?[])[InitialVoiceInfo, RecordVoiceInfo, PlayVoiceInfo])
            page?.SetVisible(page == shown);
    }

    private void ShowHeldMessage()
    {
        ShowPage(VoiceKey.Length > 0 ? PlayVoiceInfo : InitialVoiceInfo);
        VoiceTimeLongText?.Text = $"00.0{VoiceTimelong.Written()}";
        PlayVoiceEnd();
    }

    private void PlayVoiceBtnFun(SceneObject clicked)
    {
        if (VoiceKey.Length == 0)
            return;

        Play();
        Run(tweenPlayVoiceProgressBar, 0, 1, VoiceTimelong);
        PlayVoiceBtnImage?.Sprite = Playing;
        // A second click restarts the message, so the old timer has to go. With an 8-second
        // message clicked again at second 5, it would otherwise reset the button 3 seconds into
        // the new playing.
        TimerMod.RemoveTimeaction(PlayVoiceEnd);
        TimerMod.SetTimeout(PlayVoiceEnd, VoiceTimelong);
    }

    private void PlayVoiceEnd()
    {
        PlayVoiceBtnImage?.Sprite = Resting;
        tweenPlayVoiceProgressBar?.Enabled = false;
        tweenPlayVoiceProgressBar?.Value = 0;
    }

    private void PlayToVisitor()
    {
        NeighborRecordVoiceTimeLength?.Text = $"{VoiceTimelong.Written()}\"";
        Play();
        animationImage?.Enabled = true;

        // The last popup has left it running backwards, and the beginning of that is its end.
        NeighborTweenPosition?.PlayForward();
        AnimUtil.ResetAndPlayForward(NeighborTweenPosition);
        // A 2-second message keeps the popup for 3 seconds and an 8-second one for 8; the slide
        // out then takes 1 more.
        TimerMod.SetTimeout(CloseMeFun, Math.Max(ShortestVisit, VoiceTimelong));
    }

    private void CloseMeFun()
    {
        if (!IsVisit)
        {
            Hide();
            return;
        }

        // The timer and onClickClose can both lead here. The flag lets just the first of them
        // start the slide and its Hide timer, until OnShow clears it.
        if (isShowCloseTween)
            return;

        isShowCloseTween = true;
        NeighborTweenPosition?.PlayReverse();
        TimerMod.SetTimeout(Hide, SlideSeconds);
    }
}
