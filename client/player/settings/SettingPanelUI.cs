/*
 * Wires the buttons of the settings list to a single click handler, which reports the entry's
 * SETTING_TYPE through OnActClickSetting.
 */
using Stage;

namespace BrixGame;

/// <summary>The list of settings.</summary>
public sealed class SettingPanelUI : GameUIComponent
{
    public Action<SETTING_TYPE>? OnActClickSetting;

    private GameButton? btnHelp, btnLanguage, btnSound, btnFriend, btnAccountSetting;
    private FunOpenButton? btnName, btnAdvanced, btnHeadIcon, btnFlagIcon;

    protected override void OnInit()
    {
        base.OnInit();
        btnHelp = Make<GameButton>("Mask:VerticalLayoutGroup:TemplateHelp");
        btnName = Make<FunOpenButton>("Mask:VerticalLayoutGroup:TemplateName");
        btnLanguage = Make<GameButton>("Mask:VerticalLayoutGroup:TemplateLanguage");
        btnSound = Make<GameButton>("Mask:VerticalLayoutGroup:TemplateSound");
        btnFriend = Make<GameButton>("Mask:VerticalLayoutGroup:TemplateFriend");
        btnAdvanced = Make<FunOpenButton>("Mask:VerticalLayoutGroup:AdvancedSetup");
        btnHeadIcon = Make<FunOpenButton>("Mask:VerticalLayoutGroup:TemplatePortrait");
        btnFlagIcon = Make<FunOpenButton>("Mask:VerticalLayoutGroup:TemplateNationality");
        btnAccountSetting = Make<GameButton>("Mask:VerticalLayoutGroup:AccountInformation");

        // The order must be that of the SETTING_TYPE values, since Zip pairs by position:
        // btnLanguage at index 2 gets Language = 2. A button that was not found stays in the array
        // as null and keeps the others in place. Zip stops at the shorter side, so an enum value
        // added at the end without a button is left out silently.
        GameButton?[] inOrder = [btnHelp, btnName, btnLanguage, btnSound, btnFriend, btnAdvanced, btnHeadIcon, btnFlagIcon, btnAccountSetting];
        foreach (var (button, type) in inOrder.Zip(Enum.GetValues<SETTING_TYPE>()))
        {
            button?.Parameter = type;
            button?.AddClickCallBack(OnClickSettingButton);
        }
    }

    private void OnClickSettingButton(SceneObject clicked)
    {
        // The type comes back out of the boxed Parameter set in OnInit; a click without one is
        // ignored.
        if (ToGameUIComponent(clicked)?.Parameter is { } type)
            OnActClickSetting?.Invoke((SETTING_TYPE)type);
    }
}
