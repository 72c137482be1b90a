/*
 * Runs the player's own screen: an achievement tab, a settings tab and the child pages opened from
 * the settings. OnShow picks the first tab through setUIPanel, which switches the panels and, for
 * achievements, either uses the page held in msgAchievementFinishList or requests one. The answer
 * arrives in OnActAchievementFinishList, which keeps or drops it according to pType. Clicks in the
 * settings list arrive in OnActClickSetting and open a child page or another screen. OnHide clears
 * the held page and pType, so the next opening starts afresh.
 */
using msg;
using Stage;

namespace BrixGame;

/// <summary>The player's own page, and beside it the settings. Opened with true, it begins with the settings.</summary>
[UILogicHandler("UI-shezhi")]
public sealed class SettingUILogic : UILogicBase
{
    /// <summary>
    /// Held so that going back to the achievement tab needs no new request. Null means the next
    /// switch to that tab asks again.
    /// </summary>
    private static SCAchievementFinishList? msgAchievementFinishList;

    private GameLabel? lbTitleName;
    private GameButton? btnAchievement, btnSetting;
    private GameUIComponent? clickAchievement, clickSetting;
    private AchievementPanelUI? uiAchievementPanel;
    private SettingPanelUI? uiSettingPanel;
    private SettingAdvancedUI? childAdvancedPanelUI;
    private SettingFlagIconUI? childFlagIconPanelUI;
    private SettingHeadIconUI? childHeadIconPanelUI;
    private SettingLanguageUI? childLanguagePanelUI;
    private SettingVolumeUI? childVolumePanelUI;
    private SETTING_PAENL_TYPE pType;

    private static PlayerInfo Player => PlayerInfo.Instance;

    public override void OnInit()
    {
        base.OnInit();
        SetShadeID("Button");
        SetCloseBtnID("shezhi:Image:Top:HelpBtn");
        lbTitleName = Make<GameLabel>("shezhi:Image:Top:Title");
        uiAchievementPanel = Make<AchievementPanelUI>("shezhi:Image:Message");
        uiSettingPanel = Make<SettingPanelUI>("shezhi:Image:shezhi");
        uiSettingPanel?.OnActClickSetting = OnActClickSetting;
        btnAchievement = Make<GameButton>("shezhi:Image:Tab:Achievement");
        btnSetting = Make<GameButton>("shezhi:Image:Tab:Set");
        clickAchievement = Make<GameUIComponent>("shezhi:Image:Tab:Achievement:Click");
        clickSetting = Make<GameUIComponent>("shezhi:Image:Tab:Set:Click");
        childAdvancedPanelUI = Make<SettingAdvancedUI>("AdvancedSetup");
        childFlagIconPanelUI = Make<SettingFlagIconUI>("ChooseNationality");
        childHeadIconPanelUI = Make<SettingHeadIconUI>("ChoosePortrait");
        childLanguagePanelUI = Make<SettingLanguageUI>("ChooseLanguage");
        childVolumePanelUI = Make<SettingVolumeUI>("VolumeSettings");
        btnAchievement?.AddClickCallBack(OnClickTab);
        btnSetting?.AddClickCallBack(OnClickTab);
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        // Comes before setUIPanel, which may send the request whose answer this handler takes.
        SettingMod.Instance.OnActAchievementFinishList += OnActAchievementFinishList;
        foreach (var page in (GameUIComponent?[])[childAdvancedPanelUI, childFlagIconPanelUI, childHeadIconPanelUI, childLanguagePanelUI, childVolumePanelUI])
            page?.SetVisible(false);
        btnSetting?.Visible = true;
        setTitleName(Player.GetPlayerName());
        // Only a boxed true leads to the settings; null or anything else begins with the
        // achievements.
        setUIPanel(param is true ? SETTING_PAENL_TYPE.Setting : SETTING_PAENL_TYPE.Achievement);
    }

    public override void OnHide()
    {
        base.OnHide();
        (msgAchievementFinishList, pType) = (null, SETTING_PAENL_TYPE.Null);
        SettingMod.Instance.OnActAchievementFinishList -= OnActAchievementFinishList;
    }

    private void setTitleName(string name) => lbTitleName?.Text = LocaleMod.GetString("Gorse", name);

    private void setUIPanel(SETTING_PAENL_TYPE type)
    {
        // A second click on the same tab changes nothing and sends nothing. OnHide puts pType back
        // to Null, or reopening on the tab last seen would stop here without a request.
        if (type == pType)
            return;

        pType = type;
        var isPage = type == SETTING_PAENL_TYPE.Achievement;
        clickAchievement?.Visible = isPage;
        clickSetting?.Visible = !isPage;
        uiAchievementPanel?.Visible = isPage;
        uiSettingPanel?.Visible = !isPage;
        if (!isPage)
            return;

        if (msgAchievementFinishList is not null)
            uiAchievementPanel?.Msg = msgAchievementFinishList;
        else
            SettingMod.Instance.SendCheckAchievementFinishList(Player.HumanId);
    }

    private void OnActAchievementFinishList(SCAchievementFinishList page)
    {
        // What was asked before the player went on to his settings may be older than what he has chosen there.
        if (pType == SETTING_PAENL_TYPE.Setting)
        {
            // Going back to the achievements then finds null and asks afresh: a request, a quick
            // click on the settings, the late answer dropped here, and a click back sends the
            // second request.
            msgAchievementFinishList = null;
            return;
        }

        msgAchievementFinishList = page;
        if (uiAchievementPanel is { Visible: true })
            uiAchievementPanel.Msg = page;
        // The settings tab is offered beside the player's own page only; OnShow makes it visible
        // again for the next opening.
        btnSetting?.Visible = page.Humanid == Player.HumanId;
        setTitleName(page.HasName ? page.Name : Player.GetPlayerName());
    }

    private void OnClickTab(SceneObject clicked)
    {
        if (clicked == btnAchievement?.sceneObject)
            setUIPanel(SETTING_PAENL_TYPE.Achievement);
        else if (clicked == btnSetting?.sceneObject)
            setUIPanel(SETTING_PAENL_TYPE.Setting);
    }

    private void OnActClickSetting(SETTING_TYPE type)
    {
        switch (type)
        {
            case SETTING_TYPE.Help:
                AndroidAgent.OpenServiceQuestion();
                break;
            case SETTING_TYPE.Name:
                CloseFrame();
                Functions.UI.ShowUI(RenameUILogic.Template, true);
                break;
            case SETTING_TYPE.Language:
                childLanguagePanelUI?.Visible = true;
                break;
            case SETTING_TYPE.Sound:
                childVolumePanelUI?.Visible = true;
                break;
            case SETTING_TYPE.Advanced:
                childAdvancedPanelUI?.Visible = true;
                break;
            case SETTING_TYPE.HeadIcon:
                OpenOwnChoice(childHeadIconPanelUI);
                break;
            case SETTING_TYPE.FlagIcon:
                OpenOwnChoice(childFlagIconPanelUI);
                break;
            case SETTING_TYPE.AccountSetting:
                Functions.UI.ShowUI(AccountSettingUILogic.Template);
                break;
        }
    }

    /// <summary>The page that is held would show the old portrait or flag afterwards.</summary>
    private static void OpenOwnChoice(GameUIComponent? page)
    {
        msgAchievementFinishList = null;
        page?.Visible = true;
    }
}
