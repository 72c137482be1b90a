using System.Globalization;
using msg;

namespace BrixGame;

/// <summary>Somebody whose dragon has been on the player's fields, and how often.</summary>
public class RevengeStealCellItem : StealCellItem
{
    private GameLabel? lbAttackCount;

    protected override GameUIComponent? _UIRoot => uiRootRevenge;

    protected override void OnInit()
    {
        base.OnInit();
        lbAttackCount = Make<GameLabel>("Revenge:Time:Text");
    }

    protected override void _UpdateInfo(DBuildStealHumanInfo target) => lbAttackCount?.Text = target.StealCount.ToString(CultureInfo.InvariantCulture);
}
