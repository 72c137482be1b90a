namespace BrixGame;

/// <summary>Clouds that close over the screen while the farm behind them changes, and part again.</summary>
[UILogicHandler("Animation-Cloud")]
public class CloudUILogic : UILogicBase
{
    /// <summary>Seconds for which the clouds wait before they close.</summary>
    private const float Unhurried = 1;

    /// <summary>On the way to a raid everything is half a second earlier.</summary>
    private const float InHaste = -0.5f;

    private GameUIComponent cloudRoot = null!;
    private TweenGroup cloudTweenGrounp = null!;

    public override void OnInit()
    {
        cloudRoot = Make<GameUIComponent>("Cloud")!;
        cloudTweenGrounp = BrixGUITools.GetTweenGroupByIndex(cloudRoot.sceneObject!, 0);
        cloudTweenGrounp.CacheTweensDelayTime();
        cloudRoot.Visible = false;
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        Events.UICloud.PlayCloudTweenAni += PlayCloudTweenAni;
        Events.UICloud.PlayLeaveForPetPigAni += PlayLeaveForPetPigAni;
        Events.UICloud.HideCloud += HideCloud;
        Events.UICloud.ShowCloud += ShowCloud;
    }

    public override void OnHide()
    {
        base.OnHide();
        Events.UICloud.PlayCloudTweenAni -= PlayCloudTweenAni;
        Events.UICloud.PlayLeaveForPetPigAni -= PlayLeaveForPetPigAni;
        Events.UICloud.HideCloud -= HideCloud;
        Events.UICloud.ShowCloud -= ShowCloud;
    }

    /// <param name="flag">Whether they part, and are put away then; otherwise they close and stay.</param>
    public void PlayCloudTweenAni(bool flag) => PlayLeaveForPetPigAni(flag, 0, Unhurried);

    public void PlayLeaveForPetPigAni(bool flag) => PlayLeaveForPetPigAni(flag, InHaste, InHaste);

    /// <param name="forwardDelayTime">How much later than authored they part.</param>
    /// <param name="reverseDelayTime">How much later they close.</param>
    public void PlayLeaveForPetPigAni(bool flag, float forwardDelayTime, float reverseDelayTime)
    {
        Show();
        if (flag)
        {
            cloudTweenGrounp.ResetData();
            cloudTweenGrounp.TweenPlayEndAction = CloudTweenPlayEnd;
            cloudTweenGrounp.ResetAndPlayForwardByDelay(forwardDelayTime);
            return;
        }

        cloudTweenGrounp.TweenPlayEndAction = null;
        cloudTweenGrounp.ResetToEnding();
        cloudTweenGrounp.ResetAndPlayReverseByDelay(reverseDelayTime);
    }

    public void CloudTweenPlayEnd() => HideCloud();

    public void HideCloud() => cloudRoot.Visible = false;

    /// <summary>Lets the clouds stand still where they are.</summary>
    public void ShowCloud()
    {
        Show();
        cloudTweenGrounp.Stop();
    }

    private void Show()
    {
        if (!cloudRoot.CachedVisible)
            cloudRoot.Visible = true;
    }
}
