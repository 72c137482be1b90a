namespace BrixGame;

/// <summary>One line in the middle of the screen, which fades by itself.</summary>
public sealed class TipLine : GameUIComponent
{
    private GameLabel? label;
    private EventDelegate.Callback? gone;

    public string Text => label?.Text ?? "";

    public void Show(string text, Action onGone)
    {
        label?.Text = text;
        var fade = GetComponent<TweenAlpha>()!;
        if (gone is null)
            fade.AddOnFinished(gone = () => onGone());
        PlayTweenFowrard();
    }

    protected override void OnInit()
    {
        base.OnInit();
        label = Make<GameLabel>("Text");
    }
}
