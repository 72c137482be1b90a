/*
 * Draws one portrait, greyed with its level condition while the player's level is too low, and
 * passes a click on to OnActSelect only once it is open.
 */
using BrixGame.Events;
using Stage;

namespace BrixGame;

/// <summary>A portrait that can be chosen, now or from some level on.</summary>
public sealed class HeadIconItemUI : SettingChoice
{
    public Action<HeadIconItemUI>? OnActSelect;

    private GameButton? btnIcon;
    private GameImage? imgIcon;
    private GameLabel? lbCondition;
    private ConfProfilePhoto? conf;

    /// <summary>
    /// Worked out at each reading, so a click goes by the level of that moment and not by the look
    /// given when the portrait was set. With a Condition of 10, level 9 is closed and 10 open; with
    /// no portrait the comparison with null is false.
    /// </summary>
    public bool isOpen => PlayerInfo.Instance.GetPlayerLevel() >= conf?.Condition;

    public ConfProfilePhoto? ConfProfilePhoto
    {
        get => conf;
        set
        {
            conf = value;
            if (value is null)
                return;

            HeadMod.Instance.GetOwnHead(value.sn, imgIcon);
            lbCondition?.Text = LocaleMod.GetString("ToBeOpenAtLevel", value.Condition);
            lbCondition?.Visible = !isOpen;
            imgIcon?.SetGray(!isOpen);
        }
    }

    protected override void OnInit()
    {
        base.OnInit();
        btnIcon = Make<GameButton>("Icon");
        imgIcon = Make<GameImage>("Icon");
        lbCondition = Make<GameLabel>("Condition");
        imgSelect = Make<GameImage>("Click");
        btnIcon?.AddClickCallBack(OnClick);
    }

    private void OnClick(SceneObject clicked)
    {
        if (isOpen)
            OnActSelect?.Invoke(this);
        else
            UITips.ShowTextTipsinCenter.SafeInvoke(lbCondition?.Text ?? "");
    }
}
