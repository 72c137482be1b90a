/*
 * Lists the languages on offer, marks the stored one and raises OnActLanguageChange when another
 * is confirmed.
 */
using BrixGame.Events;
using Stage;

namespace BrixGame;

/// <summary>The page on which the player chooses the game's language.</summary>
public sealed class SettingLanguageUI : SettingPage
{
    private GameButton? btnOk;
    private GameUIContainer? container;
    private LanguageItemUI? curSelectLanguageItem;

    /// <summary>
    /// Read from SettingMod at each use and not kept, so the comparison on confirming is with the
    /// mark stored at that moment.
    /// </summary>
    private static string StoredMark => SettingMod.Instance.GetSelectLanguageSn();

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        container!.Clear();
        curSelectLanguageItem = null;
        foreach (var language in SettingMod.Instance.ConfLanguageSelect)
        {
            var row = container.AddChild<LanguageItemUI>();
            (row.OnActClickSelect, row.IsSelect, row.ConfLanguage) = (OnActClickSelect, false, language);
            // Runs after the row's IsSelect was set to false; the other way round the mark would
            // be wiped again.
            if (language.mark == StoredMark)
                OnActClickSelect(row);
        }
    }

    public override void OnHide()
    {
        base.OnHide();
        curSelectLanguageItem = null;
    }

    protected override void OnInit()
    {
        base.OnInit();
        btnOk = Make<GameButton>("BG:queryBtn");
        btnOk?.AddClickCallBack(OnClickBtn);
        container = Make<GameUIContainer>("BG:Center:Mask:VerticalLayoutGroup");
    }

    private void OnActClickSelect(LanguageItemUI row) => curSelectLanguageItem = Choose(curSelectLanguageItem, row);

    private void OnClickBtn(SceneObject clicked)
    {
        if (curSelectLanguageItem?.ConfLanguage is not { } language)
            return;

        // Confirming the language whose mark is already stored closes the page without raising the
        // change.
        if (language.mark != StoredMark)
            Setting.OnActLanguageChange.SafeInvoke(language);
        Visible = false;
    }
}
