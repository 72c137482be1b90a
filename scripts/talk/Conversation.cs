using Stage;

namespace BrixGame;

/// <summary>The lines of one chat with the newest at the bottom, and the place to write the next.</summary>
public sealed class Conversation : GameUIComponent
{
    private const int WriteSomething = 10411;

    /// <summary>A line tells its time when it is the last one, or nothing was said for so many milliseconds after it.</summary>
    private const long Pause = 5 * 60_000;

    private readonly Dictionary<string, string> translations = [];
    private List<ChatLine> lines = [];
    private ReuseReverseScrollRect? list;
    private ScrollRect? scroll;
    private GameInputField? input;
    private GameUIComponent? empty;
    private long partner;

    /// <summary>Shows the chat with a player, or with everybody.</summary>
    public void Open(long with)
    {
        partner = with;
        input?.Text = Talk.Drafts.GetValueOrDefault(with);
        Talk.Heard -= Hear;
        Talk.Heard += Hear;
        list?.Clear();
        Hear(with);
    }

    public override void OnHide()
    {
        base.OnHide();
        Talk.Heard -= Hear;
    }

    public override void Dispose()
    {
        base.Dispose();
        Talk.Heard -= Hear;
    }

    /// <param name="index">Counted from the newest line.</param>
    public void Fill(ChatRow row, int index)
    {
        var at = lines.Count - 1 - index;
        if (at < 0 || at >= lines.Count)
            return;

        var line = lines[at];
        row.Show(line, translations.GetValueOrDefault(line.Key), tellsTime: index == 0 || lines[at + 1].Time - line.Time > Pause);
    }

    /// <summary>Shows a line in the player's language, or again as it was written. When no translation comes, it stays as it is.</summary>
    public void Translate(ChatLine line)
    {
        if (translations.Remove(line.Key))
        {
            Redraw();
            return;
        }

        var mark = SettingMod.Instance.GetSelectLanguageSn();
        var target = SettingMod.Instance.ConfLanguageSelect.FirstOrDefault(language => language.mark == mark)?.TranslateDisplay ?? mark;
        BaiduTranslate.GetInstance().GoogleTranslate("translated", line.Text, target, line.Key, HasTranslated);
    }

    protected override void OnInit()
    {
        base.OnInit();
        empty = Make<GameUIComponent>("Empty");
        input = Make<GameInputField>("Input");
        input?.SetSubmitCallBack(Send);
        input?.AddChangeCallBack(text => Talk.Drafts[partner] = text);
        Make<GameButton>("Send")?.AddClickCallBack(_ => Send());

        var view = Make<GameUIComponent>("Lines")!;
        (list, scroll) = (view.GetComponent<ReuseReverseScrollRect>()!, view.GetComponent<ScrollRect>()!);
        list.CreateNewObj = () => new ChatRow { Owner = this };
        list.Init(view.GetComponent<VerticalLayoutGroup>()!, scroll, Make<GameUIComponent>("Lines:Content:Template")!.sceneObject!);
    }

    private void Send()
    {
        if (input?.Text?.Trim() is not { Length: > 0 } text)
        {
            Events.UITips.ShowTextTipsinCenter.SafeInvoke(ConfStr.Get(WriteSomething)!.strContent);
            return;
        }

        input.Text = "";
        Talk.Say(text, partner);
    }

    /// <summary>What a broken connection has not carried stands behind what the player is writing, as far as it fits.</summary>
    private void TakeBack()
    {
        while (input is { Text: { } written } && Talk.TakeBack(partner, input.MaxCharNum - written.Length - (written.Length > 0 ? 1 : 0)) is { } lost)
            input.Text = $"{written} {lost}".TrimStart();
    }

    private void Hear(long with)
    {
        if (with != partner)
            return;

        if (partner != Talk.Everybody)
            PrivateChats.MarkRead(partner);
        lines = Talk.LinesWith(partner).ToList();
        empty?.Visible = lines.Count == 0;
        Redraw();
        TakeBack();
    }

    private void HasTranslated(string key, string text)
    {
        translations[key] = text;
        if (!IsDispose)
            Redraw();
    }

    private void Redraw() => list?.SetTotalCount(lines.Count, forceRefresh: true);
}
