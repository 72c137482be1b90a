using System.Globalization;
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Celebrates a new level, and shows what it brings. On leaving, that flies to its place.</summary>
[UILogicHandler(Template)]
public sealed class LevelUpUIlogic : UILogicBase
{
    private const string Template = "UI-LevelUp";
    private const float FlightPause = 0.2f;

    private GameLabel? title;
    private GameUIContainer? unLockItemContainer;

    public override void OnInit()
    {
        OpenPlaySound = "ui_sound_levelup.wav";
        title = Make<GameLabel>("LevelBG:Image:Top:Image:LevelUp");
        unLockItemContainer = Make<GameUIContainer>("LevelBG:Image:Unlock:Mask:GridLayoutGroup");
        Make<GameButton>("LevelBG:Image:closeBtn")?.AddClickCallBack(CloseUI);
        Make<GameButton>("Button")?.AddClickCallBack(CloseUI);
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        FlagLevel();
        var level = (int)param!;
        title?.Text = level.ToString(CultureInfo.InvariantCulture);
        // The row of a level holds what comes with its end.
        Fill(ConfLevel.Get(level - 1));
    }

    public override void OnHide()
    {
        base.OnHide();
        if (PlayerInfo.Instance.IsTriggerBindFBAlert(PlayerInfo.Instance.GetPlayerLevel()))
            Functions.UI.ShowUI("UI-FacebookTips", "BindUI");
    }

    /// <summary>Remembers up to which level the player has been congratulated.</summary>
    private static void FlagLevel() =>
        Preferences.Set(PlayerInfo.Instance.HumanId.ToString(CultureInfo.InvariantCulture) + "ShowedLevelUI", PlayerInfo.Instance.GetPlayerLevel());

    private void Fill(ConfLevel? row)
    {
        unLockItemContainer?.Clear();
        if (row is null || unLockItemContainer is null)
            return;

        for (var i = 0; i < row.BuildingId.Length; i++)
            unLockItemContainer.AddChild<LevelUpItem>().UpdateInfo(row.BuildingId[i], row.BuildingNum[i], LevelUpItem.ItemType.Building, row.BuildingNew[i] == 1);
        for (var i = 0; i < row.UIShowItemId.Length; i++)
            unLockItemContainer.AddChild<LevelUpItem>().UpdateInfo(row.UIShowItemId[i], row.UIShowItemNum[i], LevelUpItem.ItemType.Item, row.UIShowItemNew[i] == 1);
    }

    private void CloseUI(SceneObject sender)
    {
        for (var i = 0; i < (unLockItemContainer?.ChildCount ?? 0); i++)
        {
            if (unLockItemContainer!.GetChild<LevelUpItem>(i) is { } item)
                Fly(item, i * FlightPause);
        }

        CloseFrame();
    }

    private void Fly(LevelUpItem item, float delay)
    {
        var pixels = Canvas!.Camera!.WorldToScreen(item.Position);
        var config = item.Describe();
        (config.TemplateType, config.delayTime) = (ItemFlyConfig.TemplateKind.FromUIGetThing, delay);
        Building.UIItemFlyToUI(new Vector3(new Vector2(pixels.X, pixels.Y) / UiKitUtils.GetCanvasScalerValue(CanvasScaler), 0), config);
    }
}
