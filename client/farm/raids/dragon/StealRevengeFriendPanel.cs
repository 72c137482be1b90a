using msg;

namespace BrixGame;

/// <summary>Whose fields the dragon shall fly to.</summary>
public class StealRevengeFriendPanel : RaidListPanel<DBuildStealHumanInfo>
{
    protected override int Answer => MsgDef.SCBuildStealListQuery;

    protected override IMessageBase Query() => new CSBuildStealListQuery { ListType = SendType, BuildType = (int)EBuildStealType.BST_FARM };

    protected override void OnAnswer(object message)
    {
        if (message is SCBuildStealListQuery list && list.ListType == SendType)
            UpdateInfo(list.InfoList);
    }

    protected override RaidRow<DBuildStealHumanInfo> AddFriend(GameUIContainer rows) => rows.AddChild<FriendStealCellItem>();

    protected override RaidRow<DBuildStealHumanInfo> AddRaider(GameUIContainer rows) => rows.AddChild<RevengeStealCellItem>();
}
