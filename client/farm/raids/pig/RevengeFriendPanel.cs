/*
 * Supplies RaidListPanel with the query, the handler of its answer and the row types for friends
 * and raiders.
 */
using msg;

namespace BrixGame;

/// <summary>Whose ship the pig shall be shot at.</summary>
public class RevengeFriendPanel : RaidListPanel<DShipStealInfo>
{
    protected override (int Id, Action<object> Handler) Answer => (MsgDef.SCShipHumanListQuery, OnSCShipHumanListQuery);

    protected override IMessageBase Query() => new CSShipHumanListQuery { Type = SendType };

    protected override RaidRow<DShipStealInfo> AddFriend(GameUIContainer rows) => rows.AddChild<PetFriendItem>();

    protected override RaidRow<DShipStealInfo> AddRaider(GameUIContainer rows) => rows.AddChild<PetRevengeItem>();

    private void OnSCShipHumanListQuery(object message)
    {
        // An answer for a type other than the present SendType is ignored, so a late list does not
        // replace the one now wanted.
        if (message is SCShipHumanListQuery list && list.Type == SendType)
            UpdateInfo(list.InfoList);
    }
}
