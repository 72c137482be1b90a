using msg;

namespace BrixGame;

/// <summary>Whose ship the pig shall be shot at.</summary>
public class RevengeFriendPanel : RaidListPanel<DShipStealInfo>
{
    protected override int Answer => MsgDef.SCShipHumanListQuery;

    protected override IMessageBase Query() => new CSShipHumanListQuery { Type = SendType };

    protected override void OnAnswer(object message)
    {
        if (message is SCShipHumanListQuery list && list.Type == SendType)
            UpdateInfo(list.InfoList);
    }

    protected override RaidRow<DShipStealInfo> AddFriend(GameUIContainer rows) => rows.AddChild<PetFriendItem>();

    protected override RaidRow<DShipStealInfo> AddRaider(GameUIContainer rows) => rows.AddChild<PetRevengeItem>();
}
