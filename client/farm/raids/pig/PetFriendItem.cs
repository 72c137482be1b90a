/*
 * Adds relation badges to the row: OnInit builds them on _UIRoot, and _UpdateInfo feeds them three
 * numbers of the target.
 */
using msg;

namespace BrixGame;

/// <summary>A friend whose ship can be raided.</summary>
public class PetFriendItem : PetFriendBaseItem
{
    private RelationBadges? badges;

    protected override void OnInit()
    {
        base.OnInit();
        badges = new RelationBadges(_UIRoot);
    }

    protected override void _UpdateInfo(DShipStealInfo target) => badges?.Show(target.ChatSn, target.HelpSn, target.BuySn);
}
