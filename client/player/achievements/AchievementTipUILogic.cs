/*
 * Plays a short banner whose timing is taken from the tween on its background. OnInit copies the
 * curve's keys, the delay and the duration; OnShow fills in name and stars, restarts the tween and
 * sets two timers from those numbers. The end of the tween closes the frame, and OnHide drops
 * timers that are still waiting.
 */
namespace BrixGame;

/// <summary>Announces an achievement that has just been reached, and goes away by itself.</summary>
/// <remarks>The banner's tween tells when: the content is shown from the second key of its curve to the third.</remarks>
[UILogicHandler("UI-ChengJiuTips")]
public sealed class AchievementTipUILogic : UILogicBase
{
    private TweenScale? twScale;
    private GameUIComponent? uiRoot;
    private GameLabel? lbName;
    private AchievementStars? stars;
    private AchievementInfo? aInfo;
    /// <summary>
    /// OnShow reads the keys at index 1 and 2, so the curve needs at least three.
    /// </summary>
    private Stage.Keyframe[] keyframs = [];
    private float startDelay, duration;

    public int StarCount { set => stars?.StarCount = value; }

    public override void OnInit()
    {
        base.OnInit();
        twScale = Make<GameImage>("bg")!.GetComponent<TweenScale>()!;
        uiRoot = Make<GameUIComponent>("bg:class");
        lbName = Make<GameLabel>("bg:class:Text ");
        stars = new AchievementStars(Make<GameImage>("bg:class:StarGather:Star1"), Make<GameImage>("bg:class:StarGather:Star2"), Make<GameImage>("bg:class:StarGather:Star3"));
        (keyframs, startDelay, duration) = ([.. twScale.animationCurve!.Keys], twScale.delay, twScale.duration);
        twScale.SetOnFinished(OnFinished);
        twScale.Enabled = false;
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        HideContent();
        aInfo = param as AchievementInfo;
        if (aInfo is null)
            return;

        lbName?.Text = aInfo.ConfAchievement?.Name;
        if (aInfo.DInfo is { } record)
            StarCount = AchievementStars.CountOf(record);
        AnimUtil.ResetAndPlayForward(twScale);
        // Key times count as shares of the duration. With a delay of 0.5, a duration of 2 and a
        // key at 0.25, the content appears after 1 second.
        TimerMod.SetTimeout(ShowContent, startDelay + keyframs[1].Time * duration, loop: false, canPause: false);
        TimerMod.SetTimeout(HideContent, startDelay + keyframs[2].Time * duration, loop: false, canPause: false);
    }

    public override void OnHide()
    {
        base.OnHide();
        // A timer left over from this showing could otherwise switch the content during the next
        // one.
        TimerMod.RemoveTimeaction(ShowContent);
        TimerMod.RemoveTimeaction(HideContent);
    }

    private void ShowContent() => uiRoot?.Visible = true;

    private void HideContent() => uiRoot?.Visible = false;

    private void OnFinished() => CloseFrame();
}
