using Tests.Playing;

namespace Tests.Pages;

/// <summary>A server that wants its receipts sent to another host.</summary>
internal sealed class ForeignTill : IPreparedFarm
{
    public void Prepare(Peers.Game.Rules.Farm farm, Village village) => village.Server.WebAddress = "http://elsewhere.invalid/";
}
