/*
 * Shows either a private chat or a letter as one entry of the inbox. Both ways go through Write,
 * which sets the shared labels and shows the portrait or the stamp, and both store the action that
 * a click on the row runs.
 */
using msg;

namespace BrixGame;

/// <summary>A private chat or a letter, in the list of all.</summary>
public sealed class InboxRow : GameUIComponent
{
    private GameUIComponent? portrait, isNew;
    private GameImage? face, ring, stamp;
    private GameLabel? name, text;
    private Action? open;

    public void ShowChat(ChatLog chat, Action opens)
    {
        // The last message serves as the preview, so the chat must have at least one, or the index
        // throws.
        Write(chat.Name, chat.Contents[^1].Content, chat.UnReadCount > 0, isLetter: false);
        Speaker.Of(chat).Show(face, ring);
        open = opens;
    }

    public void ShowLetter(DMail letter, Action opens)
    {
        Write(Letters.HeadlineOf(letter), Letters.TextOf(letter), Letters.IsNews(letter), isLetter: true);
        stamp?.Sprite = Letters.StampOf(letter);
        open = opens;
    }

    protected override void OnInit()
    {
        base.OnInit();
        portrait = Make<GameUIComponent>("Portrait");
        face = Make<GameImage>("Portrait:Window:Face");
        ring = Make<GameImage>("Portrait:Ring");
        stamp = Make<GameImage>("Stamp");
        name = Make<GameLabel>("Name");
        text = Make<GameLabel>("Text");
        isNew = Make<GameUIComponent>("New");
        AddClickCallBack(_ => open?.Invoke());
    }

    private void Write(string headline, string words, bool waits, bool isLetter)
    {
        name?.Text = headline;
        // Line breaks become spaces, so that they do not split the preview.
        text?.Text = words.Replace('\n', ' ');
        isNew?.Visible = waits;
        portrait?.Visible = !isLetter;
        stamp?.Visible = isLetter;
    }
}
