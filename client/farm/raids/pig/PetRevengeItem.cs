/*
 * Writes the target's AttackCount into a label of the row, and points _UIRoot at uiRootRevenge, so
 * that whatever builds on _UIRoot uses that node.
 */
using System.Globalization;
using msg;

namespace BrixGame;

/// <summary>Somebody who has raided the player's ship, and how often.</summary>
public class PetRevengeItem : PetFriendBaseItem
{
    private GameLabel? lbAttackCount;

    protected override GameUIComponent? _UIRoot => uiRootRevenge;

    protected override void OnInit()
    {
        base.OnInit();
        lbAttackCount = Make<GameLabel>("Revenge:Time:Text");
    }

    protected override void _UpdateInfo(DShipStealInfo target) => lbAttackCount?.Text = target.AttackCount.ToString(CultureInfo.InvariantCulture);
}
