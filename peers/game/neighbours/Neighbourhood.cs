using BrixGame;
using Peers.Game.Rules;
using Building = Peers.Game.Rules.Building;
using Crop = Peers.Game.Rules.Crop;

namespace Peers.Game.Neighbours;

/// <summary>The neighbours: their farms stand ready, go on by themselves, and have something to sell.</summary>
public sealed class Neighbourhood
{
    private const string AccountPrefix = "neighbour:";
    private const int OffersEach = 3, PricePercent = 120, CareHours = 4;
    private const long Hour = 60 * 60_000, Patience = 10 * 60_000;

    private readonly FarmRules rules;
    private readonly Random dice;
    private readonly List<long> neighbours = [];

    public Neighbourhood(FarmStore store, FarmRules rules, FarmMap map, Random dice, long now)
    {
        (this.rules, this.dice) = (rules, dice);
        foreach (Neighbour neighbour in Neighbour.All)
        {
            string account = AccountPrefix + neighbour.Name;
            if (store.FindPlayer(account) is not { } id)
            {
                id = store.AddPlayer(account);
                Farm farm = new Settler(rules, map).Settle(id, neighbour, now);
                GoOn(farm, now);
                store.Save(farm);
            }
            neighbours.Add(id);
        }
        store.Commit();
    }

    public bool Live(long player) => neighbours.Contains(player);

    /// <summary>Lets a neighbour do what has to be done since somebody last looked. Other players do that themselves.</summary>
    public void Tend(Farm farm, long now)
    {
        if (Live(farm.Id))
            GoOn(farm, now);
    }

    /// <summary>Looks after trees of a player who has asked for help for a while; answers who has helped, and where.</summary>
    public (long Neighbour, Building Tree)? Help(Farm farm, Func<long, Farm?> farmOf, long now)
    {
        if (farm.Buildings.FirstOrDefault(building => building.Tree is { Care: TreeCare.Asked } tree && tree.AskedAt + Patience < now) is not { } waiting)
            return null;

        Farm helper = farmOf(neighbours[dice.Next(neighbours.Count)])!;
        return rules.Trees.CareFor(helper, farm, waiting.Id) == Refusal.None ? (helper.Id, waiting) : null;
    }

    private void GoOn(Farm farm, long now)
    {
        foreach (Building building in farm.Buildings)
        {
            if (ConfBuildingBasics.Get(building.Sn)!.FunctionType == (int)BuildingType.BuildingFunctionEnum.Block && (building.Crop is null || building.Crop.RipeAt < now - Hour))
                Sow(farm, building, now);
            else if (building.Tree is { } tree)
                Look(farm, building, tree, now);
        }
        if (rules.Shop.Shop(farm) is { } shop)
            FillShop(farm, shop, now);
    }

    private void Sow(Farm farm, Building plot, long now)
    {
        ConfBotany crop = Any(ConfBotany.array.Where(crop => ConfItem.Get(crop.HarvesID)!.openLevel <= farm.Player.Level));
        // Some of it has grown for a while.
        farm.Change(plot, sown => sown.Crop = new Crop(crop.sn, now + dice.Next(crop.GrowTime) * 1000L));
    }

    /// <summary>One of the trees always wants somebody to look after it, every few hours.</summary>
    private void Look(Farm farm, Building soil, Tree tree, long now)
    {
        if (soil != farm.Buildings.First(building => building.Tree is not null))
            return;

        if (tree.Care == TreeCare.Given && tree.AskedAt + CareHours * Hour > now || tree.Care == TreeCare.Asked)
            return;
        farm.Change(soil, dry => dry.Tree = new Tree(ConfTree.Get(soil.Sn)!.GrowTime.Length, 0) { Care = TreeCare.Asked, AskedAt = now });
    }

    private void FillShop(Farm farm, Building shop, long now)
    {
        if (shop.Offers.Count(offer => offer.SoldAt > now) == OffersEach)
            return;

        farm.Change(shop, fresh =>
        {
            fresh.Offers.RemoveAll(offer => offer.SoldAt <= now);
            for (int cell = 1; fresh.Offers.Count < OffersEach; cell++)
            {
                if (fresh.Offers.Exists(offer => offer.Cell == cell))
                    continue;

                ConfItem item = Any(ConfItem.array.Where(item => item.openLevel <= farm.Player.Level && rules.Depots.DepotOf(item.sn) is not null && item.price > 0));
                int amount = 1 + dice.Next(5);
                fresh.Offers.Add(new Offer(cell, new Goods(item.sn, amount), item.price * amount * PricePercent / 100, now + Hour + dice.Next((int)Hour)) { IsAdvertised = true });
            }
        });
    }

    private T Any<T>(IEnumerable<T> all)
    {
        T[] choice = [.. all];
        return choice[dice.Next(choice.Length)];
    }
}
