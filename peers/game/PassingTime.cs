using msg;
using Peers.Game.Answers;
using Peers.Game.Neighbours;
using Peers.Game.Rules;

namespace Peers.Game;

/// <summary>Tells players what time has done on their farms, where they cannot know it by themselves.</summary>
public sealed class PassingTime(GameServer server)
{
    // The number of the text that tells of it.
    private const int MerchantLeftSeeds = 10112;

    public void Tell(Visitor visitor, Farm farm)
    {
        long now = server.Clock.Now;
        foreach (Offer sold in server.Rules.Shop.NewlySold(farm, now))
            visitor.Tell(new SCShopGoodsSold { Info = server.Records.Of(sold) });
        HarbourAnswers.Look(server, farm);
        if (server.Rules.Merchant.Pass(farm, now))
            visitor.Hint(MerchantLeftSeeds);
        if (server.Neighbours.Help(farm, server.FarmOf, now) is { } favour)
            TellOfFavour(visitor, farm, favour);
    }

    private void TellOfFavour(Visitor visitor, Farm farm, Favour favour)
    {
        if (favour.Tree is { } tree)
            visitor.Tell(new SCBeHelpUpdate { HelperInfo = Records.OfHelper(favour.Helper, tree.Id) });
        else if (favour.Crate is { } crate)
            HarbourAnswers.TellOfBox(server, farm, crate.Id);
        else
            HarbourAnswers.TellOfGuards(server, farm);
    }
}
