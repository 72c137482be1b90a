/*
 * Turns what farm.Changes has gathered into messages for one connected player. Tell goes through
 * the kinds of change in turn, and its helpers send differences: the player's data against
 * visitor.Told, the contents of a depot against the earlier counts in farm.Changes.Items.
 * TellOfPlayer replaces visitor.Told, so whatever compares with the old level has to run before
 * it.
 */
using BrixGame;
using msg;
using Peers.Game.Rules;
using static BrixGame.BuildingType;

namespace Peers.Game;

/// <summary>Tells players what has changed on their farms, whatever changed it.</summary>
public sealed class Notices(FarmRules rules, Records records)
{
    public void Tell(Visitor visitor, Farm farm)
    {
        FarmChanges changes = farm.Changes;

        // A new level may open new pages of the book.
        changes.Deeds.UnionWith(rules.Achievements.Book(farm).Where(terms => visitor.Told.HasLevel && terms.OpenLevel > visitor.Told.Level).Select(terms => (AchievementKind)terms.sn));
        // Coins and diamonds are counted among the items, but the client reads them from the
        // player's record, so a change of either counts as a change of the player.
        if (changes.Player || changes.Items.ContainsKey(Money.Coins) || changes.Items.ContainsKey(Money.Diamonds))
            TellOfPlayer(visitor, farm);

        foreach (BuildingTypeEnum depot in DepotRules.Kinds)
            TellOfDepot(visitor, farm, depot);

        foreach ((int sn, bool isAdd) in changes.Stored)
            visitor.Tell(new SCRecycleUpdate { Sn = sn, IsAdd = isAdd });

        if (changes.Deeds.Count > 0)
            TellOfAchievements(visitor, farm);
        if (changes.Letters.Count > 0)
            visitor.Tell(new SCMailNewRemind { MailList = [.. changes.Letters.Select(Records.Of)] });
    }

    private void TellOfPlayer(Visitor visitor, Farm farm)
    {
        DHumanInfo now = Records.Of(farm);
        visitor.Tell(new SCHumanInfoChange { HumanInfo = Records.Difference(visitor.Told, now), Reason = farm.Changes.Reason });
        foreach (int function in GameTables.FunctionsBetween(visitor.Told.Level, now.Level))
            visitor.Tell(new SCFunctionOpenNewSn { SnListList = [function] });
        // Only now, since both the difference and the opened functions are worked out from the old
        // record.
        visitor.Told = now;
    }

    private void TellOfAchievements(Visitor visitor, Farm farm)
    {
        // Only the list is limited to the changed deeds; the three totals are taken over the whole
        // book.
        List<ConfAchievementTerms> book = [.. rules.Achievements.Book(farm)];
        visitor.Tell(new SCAchievementUpdate
        {
            Type = ESyncType.MOD,
            AchievementList = [.. book.Where(terms => farm.Changes.Deeds.Contains((AchievementKind)terms.sn)).Select(terms => records.Of(farm, terms))],
            Finish = book.Count(terms => rules.Achievements.IsFinished(farm, (AchievementKind)terms.sn)),
            Point = rules.Achievements.Points(farm),
            Total = book.Count,
        });
    }

    private void TellOfDepot(Visitor visitor, Farm farm, BuildingTypeEnum depot)
    {
        if (rules.Depots.Find(farm, depot) is not { } building)
            return;

        // Items maps each changed item to its count before the change; the count after it is read
        // from the farm.
        List<(int Item, int Before)> changed = [.. farm.Changes.Items.Where(change => rules.Depots.DepotOf(change.Key) == depot).Select(change => (change.Key, change.Value))];
        if (changed.Count > 0)
        {
            List<DItem> Select(Func<int, int, bool> which) =>
                [.. changed.Where(change => which(change.Before, farm.Count(change.Item))).Select(change => new DItem { Id = change.Item, Num = farm.Count(change.Item) })];

            // Each changed item lands in exactly one list: 3 to 5 is a modification, 0 to 2 an
            // addition, and whatever ends at 0 a deletion.
            visitor.Tell(new SCDepotItemChange
            {
                Id = building.Id,
                Type = building.Sn,
                ModList = Select((before, now) => before > 0 && now > 0),
                AddList = Select((before, now) => before == 0 && now > 0),
                DelList = Select((before, now) => now == 0),
            });
        }

        // A change of the depot building itself also counts, even when no item in it has changed.
        if (changed.Count > 0 || farm.Changes.Buildings.Contains(building.Id))
            visitor.Tell(records.FillingOf(farm, depot));
    }
}
