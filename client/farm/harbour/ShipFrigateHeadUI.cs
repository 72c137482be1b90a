using System.Globalization;
using msg;

namespace BrixGame;

/// <summary>Stands over a frigate: who guards the ship from it, and a mark while it waits for a tap.</summary>
public class ShipFrigateHeadUI : GameUIComponent
{
    /// <summary>A visitor is asked to guard, the owner to say thank you.</summary>
    private const string GuardMark = "frigate-free.png", ThanksMark = "frigate-thanks.png";

    private GameImage? Root, HeadUIComRoot, Mark, imgHeadIcon, imgFlagIcon;
    private GameLabel? Name;

    /// <param name="showMark">Whether the guard has not been thanked yet.</param>
    /// <param name="canHelpMark">Whether the player can stand guard here: then there is nothing but the mark.</param>
    public void SetInfo(DShipGuardInfo info, bool showMark, bool canHelpMark)
    {
        SetHeadUIlag(!canHelpMark);
        SetMarkFlag(showMark || canHelpMark);
        if (canHelpMark)
            return;

        Name?.Text = AdvancedText.Escape(info.HumanName ?? "");
        HeadMod.Instance.GetPlayerHead(info.ModSn, info.HumanId.ToString(CultureInfo.InvariantCulture), info.FacebookUrl, imgHeadIcon);
        if (ConfState.Get(info.Nation) is { } nation)
            imgFlagIcon?.Sprite = nation.Icon;
    }

    public void SetShowHide(bool visible) => Show(Root, visible);

    public void SetMarkFlag(bool visible) => Show(Mark, visible);

    /// <summary>Shows or hides the guard.</summary>
    public void SetHeadUIlag(bool visible)
    {
        Show(HeadUIComRoot, visible);
        Mark?.Sprite = visible ? ThanksMark : GuardMark;
    }

    protected override void OnInit()
    {
        base.OnInit();
        Root = Make<GameImage>("BackGround");
        HeadUIComRoot = Make<GameImage>("BackGround:Image");
        Name = Make<GameLabel>("BackGround:Image:HeadImage:Name");
        Mark = Make<GameImage>("BackGround:Mark");
        imgHeadIcon = HeadUIComRoot?.Make<GameImage>("HeadImage");
        imgFlagIcon = Make<GameImage>("BackGround:Image:Image:Flag");
    }

    private static void Show(GameUIComponent? part, bool visible)
    {
        if (part is not null && part.CachedVisible != visible)
            part.Visible = visible;
    }
}
