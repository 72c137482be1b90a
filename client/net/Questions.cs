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

    /// <summary>Takes note of what is sent, whether or not there is a line.</summary>
    public void Note(ReadOnlySpan<byte> frame)
    {
        if (answers.TryGetValue(BinaryPrimitives.ReadUInt16LittleEndian(frame[Frame.MSG_LEN_BIT_SIZE..]), out var answer))
            open.Add((answer, frame.ToArray()));
    }

    public void End(int answer)
    {
        if (open.FindIndex(question => question.Answer == answer) is >= 0 and var oldest)
            open.RemoveAt(oldest);
    }

    public void Clear() => open.Clear();

    /// <summary>Answers the frames of what has had no answer, and forgets them.</summary>
    public List<byte[]> Take()
    {
        var frames = open.ConvertAll(static question => question.Frame);
        open.Clear();
        return frames;
    }
}
