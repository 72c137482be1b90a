using BrixEngine;

namespace BrixGame;

/// <summary>Changes the language at once: its texts are loaded, and the farm is entered anew so that every screen is written afresh.</summary>
public sealed class Languages : BrixModule
{
    public override void Start() => Events.Setting.OnActLanguageChange += Change;

    private static void Change(ConfLanguage language)
    {
        SetUpUtils.InitGameLanguage(language.mark);
        var missing = 3;
        Load(GameConfig.GAME_LOCALE_FILE, static text =>
        {
            LocaleMod.localeValues = [];
            LocaleMod.AddLanguageResource(text, '=');
        });
        Load(GameConfig.GAME_TEMPLATE_TEXT_CONTENT, static text => TemplateTextMod.Instance.ParseKeyText(text, '\t'));
        Load(GameConfig.ExcelE_LOCALE_FILE, static text => Events.Language.Parse.SafeInvoke(GameConfig.ExcelE_LOCALE_FILE, text));

        void Load(string file, Action<string> use) => BrixRootCore.ResMgr.GetString(file, (_, text) =>
        {
            if (text is not null)
                use(text);
            if (--missing == 0)
                Events.Game.onActSDKAgainLogin.SafeInvoke();
        });
    }
}
