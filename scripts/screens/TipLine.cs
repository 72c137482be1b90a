namespace BrixGame;

/// <summary>One line in the middle of the screen, which fades by itself.</summary>
public sealed class TipLine : GameUIComponent
{
    private GameLabel? label;

    public string Text => label?.Text ?? "";

    public void Show(string text, Action onGone)
    {
        label?.Text = text;
        // The line's object has served others before, whose callbacks must not run again.
        GetComponent<TweenAlpha>()!.SetOnFinished(() => onGone());
        PlayTweenFowrard();
    }

    protected override void OnInit()
    {
        base.OnInit();
        label = Make<GameLabel>("Text");
    }
}
