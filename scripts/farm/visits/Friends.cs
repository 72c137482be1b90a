/*
 * Keeps one static list of friends: SCFriendList replaces it whole, SCSyncFriendInfo changes it
 * person by person, and All and GetFriends both give out whichever list is current.
 */
using msg;

namespace BrixGame;

/// <summary>The player's friends, as the server tells of them.</summary>
public sealed class Friends : BrixModule
{
    private static List<DFriendInfo> all = [];

    public static IReadOnlyList<DFriendInfo> All => all;

    public override void Start()
    {
        Events.FriendMain.GetFriends += static () => all;
        Server.On<SCFriendList>(static list => all = list.FriendlistList ?? []);
        Server.On<SCSyncFriendInfo>(Change);
    }

    private static void Change(SCSyncFriendInfo change)
    {
        if (change is { Type: ERelationType.FRIENDREQUEST, SyncType: ESyncType.ADD, InfoList: [var asker, ..] })
            Tips.Say("FriendAsks", AdvancedText.Escape(asker.HumanName));
        if (change.Type != ERelationType.FRIEND)
            return;

        foreach (var person in change.InfoList ?? [])
        {
            // Removing first lets an addition and an update share one path: no id stands twice,
            // and the newest data goes to the end.
            all.RemoveAll(known => known.HumanId == person.HumanId);
            if (change.SyncType != ESyncType.DEL)
                all.Add(person);
        }
    }
}
