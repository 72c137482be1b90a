using msg;
using Utils;

namespace BrixGame;

/// <summary>
/// Requests that are on their way, and that must not be made again until they are answered. On a slow line the player sees nothing
/// happen and taps once more: that would pay twice, or serve the customer after the one he means.
/// </summary>
public sealed class Errands : BrixModule
{
    /// <summary>Seconds after which an answer is given up. A broken line has been noticed by then.</summary>
    private const float Patience = 20;

    /// <summary>Those requests, each with its answer. Sowing, feeding and making are not among them: there every stroke and tap counts.</summary>
    private static readonly Dictionary<int, int> answers = new()
    {
        [MsgDef.CSBuildingDone] = MsgDef.SCBuildingDone,
        [MsgDef.CSBuildingSpeedUp] = MsgDef.SCBuildingSpeedUp,
        [MsgDef.CSDepotUpGrade] = MsgDef.SCDepotUpGradeResult,
        [MsgDef.CSFeedCreate] = MsgDef.SCFeedCreate,
        [MsgDef.CSFeedSpeed] = MsgDef.SCFeedSpeed,
        [MsgDef.CSMailPickupItem] = MsgDef.SCMailPickupItem,
        [MsgDef.CSManufactureDeblock] = MsgDef.SCManufactureDeblockResult,
        [MsgDef.CSManufactureItemChange] = MsgDef.SCManufactureItemChangeResult,
        [MsgDef.CSManufactureSpeed] = MsgDef.SCManufactureSpeedResult,
        [MsgDef.CSMapClear] = MsgDef.SCMapClear,
        [MsgDef.CSMapUnlock] = MsgDef.SCMapUnlock,
        [MsgDef.CSOrderDel] = MsgDef.SCOrderDelResult,
        [MsgDef.CSOrderDelSpeed] = MsgDef.SCOrderReqNewOrderResult,
        [MsgDef.CSOrderDispatch] = MsgDef.SCOrderDispatchResult,
        [MsgDef.CSOrderGetReward] = MsgDef.SCOrderGetRewardResult,
        [MsgDef.CSShipFinishItem] = MsgDef.SCShipFinishItem,
        [MsgDef.CSShipGo] = MsgDef.SCShipGo,
        [MsgDef.CSShipRequestHelp] = MsgDef.SCShipRequestHelp,
        [MsgDef.CSShipsShout] = MsgDef.SCShipShout,
        [MsgDef.CSTreeClear] = MsgDef.SCTreeClearResult,
        [MsgDef.CSTreeMature] = MsgDef.SCTreeMatureResult,
        [MsgDef.CSTreeSpeed] = MsgDef.SCTreeSpeedResult,
    };

    /// <summary>The oldest first, which is the order in which they are answered.</summary>
    private static readonly List<(byte[] Request, int Answer, float SentAt)> underWay = [];

    public override void Start()
    {
        foreach (var answer in answers.Values)
            MsgHandler.RegScript(answer, _ => End(answer));

        // What was asked on the last line will never be answered.
        Server.On<SCInitData>(static _ => underWay.Clear());
    }

    /// <summary>Takes note of a request as it goes over the line; answers false when the very same is still on its way.</summary>
    public static bool Begin(int id, ReadOnlySpan<byte> bytes)
    {
        if (!answers.TryGetValue(id, out var answer))
            return true;

        var request = bytes.ToArray();
        underWay.RemoveAll(static errand => TimeUtil.RealtimeSinceStartup > errand.SentAt + Patience);
        if (underWay.Exists(errand => errand.Request.SequenceEqual(request)))
            return false;

        underWay.Add((request, answer, TimeUtil.RealtimeSinceStartup));
        return true;
    }

    private static void End(int answer)
    {
        if (underWay.FindIndex(errand => errand.Answer == answer) is >= 0 and var oldest)
            underWay.RemoveAt(oldest);
    }
}
