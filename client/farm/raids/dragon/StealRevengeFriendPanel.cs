/*
 * Ties the two-tab list to the dragon's messages, asking for farms only and choosing the row class
 * for each tab.
 */
using msg;

namespace BrixGame;

/// <summary>Whose fields the dragon shall fly to.</summary>
public class StealRevengeFriendPanel : RaidListPanel<DBuildStealHumanInfo>
{
    protected override (int Id, Action<object> Handler) Answer => (MsgDef.SCBuildStealListQuery, OnSCBuildStealListQuery);

    protected override IMessageBase Query() => new CSBuildStealListQuery { ListType = SendType, BuildType = (int)EBuildStealType.BST_FARM };

    protected override RaidRow<DBuildStealHumanInfo> AddFriend(GameUIContainer rows) => rows.AddChild<FriendStealCellItem>();

    protected override RaidRow<DBuildStealHumanInfo> AddRaider(GameUIContainer rows) => rows.AddChild<RevengeStealCellItem>();

    private void OnSCBuildStealListQuery(object message)
    {
        // The tab may have changed while the query was under way; an answer for the other list is
        // dropped, or friends would appear as raiders.
        if (message is SCBuildStealListQuery list && list.ListType == SendType)
            UpdateInfo(list.InfoList);
    }
}
