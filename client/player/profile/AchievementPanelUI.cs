/*
 * Fills a profile page from one message. Assigning Msg stores the message, then UpdateInfo writes
 * it to the widgets that OnInit looked up, taking details of the device's own player where the
 * message lacks a portrait, nation, level or name. Handlers on PlayerInfoEvent, added in OnInit
 * and removed in Dispose, keep portrait, frame and flag current as long as the stored message is
 * not another player's. A subclass can extend UpdateInfo and reach the message, the id and the
 * level label.
 */
using BrixGame.Events;
using msg;

namespace BrixGame;

/// <summary>A player's page: portrait, flag, name, level and achievements. The own one also shows the experience.</summary>
public class AchievementPanelUI : GameUIComponent
{
    protected GameLabel? lbLevel;
    protected SCAchievementFinishList? msgAchievementFinishList;
    protected long humanid;

    private FramedPortrait? portrait;
    private GameImage? imgFlag, imgExpBar;
    private GameLabel? lbName, lbPoint, lbExp;
    private GameUIComponent? uiExpBar, uiNullListMsg;
    private GameUIContainer? container;
    private bool isSelf;

    /// <summary>The page that is shown.</summary>
    public SCAchievementFinishList? Msg
    {
        set
        {
            // Stored before UpdateInfo runs, because the handler and checks used there read this
            // field through ShowsAnother. A null is stored too, but leaves the widgets as they
            // were.
            msgAchievementFinishList = value;
            if (value is null)
                return;

            humanid = value.Humanid;
            UpdateInfo(value);
        }
    }

    private static PlayerInfo Player => PlayerInfo.Instance;

    /// <summary>
    /// A message without an id, or no message at all, does not count as another player's, so
    /// changes of the own player are drawn.
    /// </summary>
    private bool ShowsAnother => msgAchievementFinishList is { HasHumanid: true } page && page.Humanid != Player.HumanId;

    public virtual void UpdateInfo(SCAchievementFinishList page)
    {
        // The own portrait goes through the event handler and so is drawn only while the panel is
        // visible. Its number comes from the message, else from the configured portrait, else it
        // is -1.
        if (page.HasHumanid && page.Humanid != Player.HumanId)
            portrait?.Show(page.HeadSn, page.Humanid, page.FacebookUrl, page.Gender);
        else
            PlayerHeadChange(page.HasHeadSn ? page.HeadSn : Player.ConfProfilePhoto?.sn ?? -1);

        if (page.HasNation)
            imgFlag?.Sprite = ConfState.Get(page.Nation)?.Icon ?? "";
        else
            ShowOwnFlag();

        lbPoint?.Text = page.Points.Written();
        lbLevel?.Text = (page.HasLevel ? page.Level : Player.GetPlayerLevel()).Written();
        lbName?.Text = page.HasName ? page.Name : Player.GetPlayerName();
        isSelf = page.Humanid == Player.HumanId;
        uiExpBar?.Visible = isSelf;
        if (isSelf)
            ShowExperience();
        UpdateInfoAchievement(page.AchievementList ?? []);
    }

    public override void Dispose()
    {
        base.Dispose();
        // Without this the events would still hold the disposed panel and call it.
        PlayerInfoEvent.PlayerNationChange -= PlayerNationChange;
        PlayerInfoEvent.PlayerHeadChange -= PlayerHeadChange;
        PlayerInfoEvent.PlayerGenderChange -= PlayerGenderChange;
    }

    protected override void OnInit()
    {
        base.OnInit();
        var imgIcon = Make<GameImage>("Centre:HeadPortrait");
        portrait = new FramedPortrait(imgIcon, Make<GameImage>("Centre:HeadPortrait:kuangM"), Make<GameImage>("Centre:HeadPortrait:kuangW"));
        imgFlag = Make<GameImage>("Centre:NationalityImg");
        imgExpBar = Make<GameImage>("Centre:NationalityImg:lv:ScheduleBottom:ScheduleTop");
        lbName = Make<GameLabel>("Centre:NationalityImg:Name");
        lbPoint = Make<GameLabel>("Centre:AchievementImg:Value");
        lbExp = Make<GameLabel>("Centre:NationalityImg:lv:ScheduleBottom:ScheduleTop:Value");
        lbLevel = Make<GameLabel>("Centre:NationalityImg:lv");
        uiExpBar = Make<GameUIComponent>("Centre:NationalityImg:lv:ScheduleBottom");
        container = Make<GameUIContainer>("Image:Mask:GridLayoutGroup");
        uiNullListMsg = Make<GameUIComponent>("Image:nulllist");
        uiNullListMsg?.Visible = false;

        PlayerInfoEvent.PlayerNationChange += PlayerNationChange;
        PlayerInfoEvent.PlayerHeadChange += PlayerHeadChange;
        PlayerInfoEvent.PlayerGenderChange += PlayerGenderChange;
    }

    private void PlayerNationChange(int nation)
    {
        if (!ShowsAnother)
            ShowOwnFlag();
    }

    private void PlayerHeadChange(int sn)
    {
        if (Visible && !ShowsAnother)
            portrait?.ShowOwn(sn);
    }

    private void PlayerGenderChange(int gender)
    {
        // The argument goes unused: the frame follows what PlayerInfo says at this moment.
        if (!ShowsAnother)
            portrait?.setGender(Player.IsMan);
    }

    private void ShowOwnFlag()
    {
        if (Player.ConfState is { } nation)
            imgFlag?.Sprite = nation.Icon;
    }

    private void ShowExperience()
    {
        var (exp, needed) = (PlayerInfoEvent.GetPlayerExp.SafeInvoke(), PlayerInfoEvent.GetPlayerExpMax.SafeInvoke());
        lbExp?.Text = exp.OutOf(needed);
        imgExpBar?.FillAmmount = exp.ShareOf(needed);
    }

    private void UpdateInfoAchievement(List<DAchievement> finished)
    {
        // A hidden panel keeps its old rows, so a message assigned while it is hidden does not
        // rebuild the list.
        if (!Visible || container is null)
            return;

        uiNullListMsg?.Visible = finished.Count == 0;
        container.Clear();
        foreach (var record in finished)
            container.AddChild<IndividualItemUI>().DInfo = record;
    }
}
