namespace BrixGame;

/// <summary>The mark above a neighbour's voice house: it beats when a message waits, and is grey otherwise.</summary>
public sealed class VoiceHeadTips : GameUIComponent
{
    private GameImage? tipsImage;
    private TweenScale? tweenScale;

    public void SetInfo(bool hasMessage)
    {
        // A mark that is used again may still beat for another house.
        tweenScale?.Enabled = hasMessage;
        tipsImage?.SetGray(!hasMessage);
    }

    protected override void OnInit()
    {
        base.OnInit();
        tipsImage = Make<GameImage>("Mark");
        tweenScale = tipsImage?.GetComponent<TweenScale>();
    }
}
