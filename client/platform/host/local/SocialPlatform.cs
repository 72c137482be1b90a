using static BrixGame.HostAnswers;

namespace BrixGame;

/// <summary>The platform on which the player has friends. It knows them only of a bound account; invitations and news go nowhere.</summary>
internal sealed class SocialPlatform(PublisherLine publisher)
{
    /// <param name="answerType">The call that asks, which names its answer too.</param>
    public void ListFriends(string answerType, bool whoPlay) => publisher.Get(whoPlay ? "friends/playing" : "friends/invitable", list =>
        Answer(answerType, Result(list is not null), ("msg", list is null ? "HostAway" : ""), ("datalist", PublisherLine.TextOf(list))));

    public static void Invite(string title, string message, string ids) => Post(title, message, "HostInvite", "HostInvited",
        (isSent, text) => Answer("Friend_Invitation", Result(isSent), ("msg", text), ("fbId", ids)));

    public static void Share(string title, string content) => Post(title, content, "HostShare", "HostShared",
        static (isSent, text) => Answer("fbshare_result", Result(isSent), ("msg", text)));

    private static void Post(string title, string text, string caption, string done, Action<bool, string> tell) =>
        HostSheet.Show(title, text, () => tell(false, ""), (caption, () => tell(true, done)), ("QuXiao", () => tell(false, "")));
}
