namespace BrixGame;

/// <summary>A page of the publisher's that lies over the game: a few words, and what can be done.</summary>
[UILogicHandler(Template)]
public sealed class HostSheet : UILogicBase
{
    private const string Template = "UI-HostSheet";

    private GameLabel? title, text;
    private GameUIContainer? buttons;
    private Page? page;

    /// <summary>Shows a page. While another one is open, it counts as closed at once.</summary>
    /// <param name="closed">Called when the page goes without a choice.</param>
    /// <param name="choices">The keys of the buttons' texts, and what they do.</param>
    public static void Show(string title, string text, Action? closed, params (string Caption, Action Do)[] choices)
    {
        if (FrameMgr.Instance.IsVisible(Template))
            closed?.Invoke();
        else
            Functions.UI.ShowUI(Template, new Page(title, text, closed, choices));
    }

    public override void OnInit()
    {
        base.OnInit();
        SetShadeID("Shade");
        SetCloseBtnID("Sheet:Close");
        title = Make<GameLabel>("Sheet:Title");
        text = Make<GameLabel>("Sheet:Text");
        buttons = Make<GameUIContainer>("Sheet:Choices");
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        page = param as Page;
        if (page is null)
            return;

        title?.Text = page.Title;
        text?.Text = page.Text;
        buttons!.Clear();
        foreach (var (caption, action) in page.Choices)
        {
            var button = buttons.AddChild<GameButton>();
            button.sceneObject!.Name = caption;
            button.Text = LocaleMod.GetString(caption);
            button.ClearClickCallback();
            button.AddClickCallBack(_ => Choose(action));
        }
    }

    public override void OnHide()
    {
        base.OnHide();
        var unanswered = page;
        page = null;
        unanswered?.Closed?.Invoke();
    }

    private void Choose(Action action)
    {
        // A second tap may come while the page slides away.
        if (page is null)
            return;

        page = null;
        CloseFrame();
        action();
    }

    private sealed record Page(string Title, string Text, Action? Closed, (string Caption, Action Do)[] Choices);
}
