/*
 * Fills a friend's row in the dragon's list with three relation badges, which can be made only
 * after the base class has found the row's face.
 */
using msg;

namespace BrixGame;

/// <summary>A friend whose fields the dragon can fly to.</summary>
public class FriendStealCellItem : StealCellItem
{
    private RelationBadges? badges;

    public void UpdateState(DBuildStealHumanInfo friend) => badges?.Show(friend.ChatSn, friend.HelpSn, friend.BuySn);

    protected override void OnInit()
    {
        base.OnInit();
        badges = new RelationBadges(_UIRoot);
    }

    protected override void _UpdateInfo(DBuildStealHumanInfo target) => UpdateState(target);
}
