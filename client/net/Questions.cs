using System.Buffers.Binary;
using msg;

namespace BrixGame.Net;

/// <summary>
/// Requests that do no harm when they are made again. One that a broken line may have swallowed is sent once more when the
/// player is back, so that nobody has to remember what he waits for.
/// </summary>
internal sealed class Questions
{
    /// <summary>Those requests, each with its answer.</summary>
    private static readonly Dictionary<int, int> answers = new()
    {
        [MsgDef.CSAchievementFinishList] = MsgDef.SCAchievementFinishList,
        [MsgDef.CSBuildStealListQuery] = MsgDef.SCBuildStealListQuery,
        [MsgDef.CSFacebookFriendInfo] = MsgDef.SCFacebookFriendInfo,
        [MsgDef.CSFriendRecommend] = MsgDef.SCFriendRecommandList,
        // Whoever has asked somebody to be his friend changes nothing by asking again.
        [MsgDef.CSFriendRequest] = MsgDef.SCFriendRequest,
        [MsgDef.CSFriendSearch] = MsgDef.SCFriendSearch,
        [MsgDef.CSShipHumanListQuery] = MsgDef.SCShipHumanListQuery,
    };

    /// <summary>The oldest first, which is the order in which they are answered.</summary>
    private readonly List<(int Answer, byte[] Frame)> open = [];

    private long player;

    /// <summary>Takes note of what is sent, whether or not there is a line.</summary>
    public void Note(ReadOnlySpan<byte> frame)
    {
        if (answers.TryGetValue(BinaryPrimitives.ReadUInt16LittleEndian(frame[Frame.MSG_LEN_BIT_SIZE..]), out var answer))
            open.Add((answer, frame.ToArray()));
    }

    /// <summary>Hears all that the server says. Once the player is back, what has had no answer is sent again.</summary>
    public void Hear(IMessageBase message, Action<byte[], int> send)
    {
        for (var i = 0; i < open.Count; i++)
        {
            if (open[i].Answer != message.MessageID)
                continue;
            open.RemoveAt(i);
            break;
        }

        if (message is SCHumanLoginFinished welcome)
        {
            if (welcome.HumanId != player)
                open.Clear();
            player = welcome.HumanId;
        }
        else if (message is SCInitData)
        {
            var unanswered = open.ToArray();
            open.Clear();
            foreach (var (_, frame) in unanswered)
                send(frame, frame.Length);
        }
    }
}
