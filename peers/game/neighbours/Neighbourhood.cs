using BrixGame;
using Peers.Game.Rules;
using Building = Peers.Game.Rules.Building;
using Crop = Peers.Game.Rules.Crop;

namespace Peers.Game.Neighbours;

/// <summary>The neighbours: their farms stand ready, go on by themselves, and have something to sell.</summary>
public sealed class Neighbourhood
{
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
            string account = neighbour.Account;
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

    /// <summary>A neighbour whose farm was kept looks as he does now.</summary>
    public void Modernise(Farm farm)
    {
        if (neighbours.IndexOf(farm.Id) is >= 0 and var place && Neighbour.All[place].Portrait is var face && farm.Player.Portrait != face)
            farm.ChangePlayer(player => player.Portrait = face);
    }

    /// <summary>Lets a neighbour do what has to be done since somebody last looked. Other players do that themselves.</summary>
    public void Tend(Farm farm, long now)
    {
        if (Live(farm.Id))
            GoOn(farm, now);
    }

    /// <summary>Does a player who has asked for help for a while a favour, if there is one to do.</summary>
    public Favour? Help(Farm farm, Func<long, Farm?> farmOf, long now)
    {
        Building? tree = farm.Buildings.FirstOrDefault(building => building.Tree is { Care: TreeCare.Asked } asked && asked.AskedAt + Patience < now);
        Crate? crate = farm.Harbour.Crates.Find(crate => crate is { IsFull: false, AskedAt: > 0 } && crate.AskedAt + Patience < now);
        bool shouts = farm.Harbour is { Stage: ShipStage.Docked, Guards.Count: 0 } && farm.Harbour.NextShoutAt > now && farm.Harbour.NextShoutAt < now + Patience / 2;
        if (tree is null && crate is null && !shouts)
            return null;

        Farm helper = farmOf(neighbours[dice.Next(neighbours.Count)])!;
        if (tree is not null)
        {
            rules.Trees.CareFor(helper, farm, tree.Id);
        }
        else if (crate is not null)
        {
            helper.Give(crate.Wanted.Item, crate.Wanted.Amount);
            rules.Harbour.Fill(helper, farm, crate.Id, now);
        }
        else
        {
            rules.Harbour.GuardShip(helper, farm, 1);
        }
        return new Favour(helper, tree, crate);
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

        // Each ship is asked for once, whoever has seen it dock.
        rules.Harbour.Look(farm, now);
        rules.Harbour.AskForHelp(farm, 1, now);
    }

    private void Sow(Farm farm, Building plot, long now)
    {
        ConfBotany crop = Any(ConfBotany.array.Where(crop => ConfItem.Get(crop.HarvesID)!.openLevel <= farm.Player.Level));
        // All of it has grown for a while, and a third is ripe: whoever comes back after a night finds something for his dragon.
        long left = Math.Max(0, dice.Next(crop.GrowTime) - crop.GrowTime / 3) * 1000L;
        farm.Change(plot, sown => (sown.Crop, sown.Theft, sown.IsRobbed) = (new Crop(crop.sn, now + left), null, false));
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
