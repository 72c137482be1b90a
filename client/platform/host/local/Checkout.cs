using System.Text.Json.Nodes;
using static BrixGame.HostAnswers;

namespace BrixGame;

/// <summary>The publisher's till. Nothing is charged. The goods come from the game server, which the publisher tells of the order.</summary>
internal sealed class Checkout(PublisherLine publisher)
{
    /// <param name="deliverUrl">Where the game server takes receipts.</param>
    public void Offer(string product, string name, string price, string deliverUrl)
    {
        HostSheet.Show(name, LocaleMod.GetString("HostPayText", price), () => Tell(false), ("HostPay", Pay), ("QuXiao", () => Tell(false)));

        void Pay() => publisher.Post("pay", new JsonObject { ["product"] = product, ["deliverUrl"] = deliverUrl }, answer => Tell(answer is not null));

        void Tell(bool isPaid) => Answer("pay_result", Result(isPaid), ("pId", product), ("packType", "Android"));
    }
}
