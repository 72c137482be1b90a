using msg;

namespace BrixGame;

/// <summary>What a line of the chat offers to do.</summary>
/// <remarks>
/// The line comes with a message that is ready to be sent, which could be any. Only its kind is looked at: it may ask
/// for a visit, for help or for a gift, and always for the line's own writer.
/// </remarks>
public sealed record LineButton(string Caption, Action Press)
{
    /// <summary>None when the line has no button, or one that is not allowed.</summary>
    public static LineButton? Of(DChatInfo line) => line.Click?.MsgId switch
    {
        MsgDef.CSVisitHuman or MsgDef.CSShipGuard => new LineButton(line.Click.Name, () => Events.Game.VisitNeighborHome.SafeInvoke(line.HumanId, (int)EVisitType.VisitChat)),
        MsgDef.CSLeagueDoDonate => new LineButton(line.Click.Name, () => Server.Send(new CSLeagueDoDonate { HumanId = line.HumanId, ItemSn = line.DonateItem })),
        _ => null,
    };
}
