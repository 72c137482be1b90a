/*
 * Draws one language as a text row and hands itself to OnActClickSelect when its background button
 * is clicked.
 */
namespace BrixGame;

/// <summary>A language that can be chosen, by its own name for itself.</summary>
public sealed class LanguageItemUI : SettingChoice
{
    public Action<LanguageItemUI>? OnActClickSelect;

    private ConfLanguage? confLanguage;
    private GameLabel? lbLanguageText;
    private GameButton? btnSelect;

    public ConfLanguage? ConfLanguage
    {
        get => confLanguage;
        set
        {
            confLanguage = value;
            lbLanguageText?.Text = value?.Language;
        }
    }

    protected override void OnInit()
    {
        base.OnInit();
        btnSelect = Make<GameButton>("BG");
        lbLanguageText = Make<GameLabel>("BG:Language");
        // The base's IsSelect shows and hides this image; without it a row could be chosen but
        // would show no mark.
        imgSelect = Make<GameImage>("BG:Click");
        btnSelect?.AddClickCallBack(_ => OnActClickSelect?.Invoke(this));
    }
}
