/*
 * Gathers plots that are ripe or free, taps one to bring up its tool, then draws that tool over
 * several in one stroke and waits until the plot list shows a change. Trees need only a tap.
 * Sowing is steered by a Wants that the loop lowers as it goes, while each choice of crop also
 * reads Growing, so plots just sown count in the next choice.
 */
using BrixGame;
using static BrixGame.BuildingType;

namespace Tests.Playing;

/// <summary>The newcomer harvests, sows and picks fruit.</summary>
internal sealed class FieldWork(Finger finger)
{
    private const string Sickle = "UI-ZhongZhi/ShouHuo/Image/Image", Tray = "UI-ZhongZhi/BoZhong/Image";

    /// <summary>What a plot gives at least and at most, and a tree at most.</summary>
    private const int Yield = 2, BestYield = 3, BestPicking = 4;

    public static IEnumerable<(int Item, int Amount)> Growing => Plots.Where(static plot => !plot.CanSowing).Select(static plot => (plot.GetCropID(), Yield));

    private static List<Block> Plots => Building.blockListSet;

    public void Harvest()
    {
        var ripe = Plots.FindAll(static plot => plot.CanReward);
        // The tap comes last because it acts: Exists taps ripe plots in turn until one is not
        // hidden behind others.
        if (Sight.GranaryRoom < BestYield || !ripe.Exists(finger.Tap))
            return;

        finger.Await(Sickle);
        // Each plot is reckoned at its best yield, so room for 7 lets the stroke cover 7 / 3 = 2
        // plots.
        Work(Sickle, [.. ripe.Take(Sight.GranaryRoom / BestYield)], static plot => plot.CanSowing);
    }

    public void Sow(Wants wants)
    {
        while (Plots.FindAll(static plot => plot.CanSowing) is { Count: > 0 } free && Choose(wants) is { } crop && free.Exists(finger.Tap))
        {
            // At least three plots are aimed at as far as seeds go: a want of 1 gives 3 with ten
            // seeds, but 2 with two.
            var count = Math.Min(GameUtil.GetItemCount(crop.sn), Math.Max(wants[crop.sn], 3));
            finger.Await(Tray);
            Work(SeedOf(crop), [.. free.Take(count)], static plot => !plot.CanSowing);
            // This may fall below zero, which Choose treats like zero.
            wants[crop.sn] -= count * Yield;
        }
    }

    public void Pick()
    {
        foreach (var tree in Sight.All(BuildingFunctionEnum.FruitTree))
        {
            var looks = ConfTreeType.Get(tree.Conf!.sn)!;
            if (tree.ResName == looks.harvesting && Sight.GranaryRoom >= BestPicking && finger.Tap(tree))
                finger.Expect(() => tree.ResName != looks.harvesting, "the fruit");
        }
    }

    /// <summary>What is missed most; else what he has least of, as long as the granary can take it.</summary>
    private static ConfBotany? Choose(Wants wants) => ConfBotany.array
        .Where(static crop => ConfItem.Get(crop.sn)!.openLevel <= Sight.Level && GameUtil.GetItemCount(crop.sn) > 0)
        .Where(crop => wants[crop.sn] > 0 || Growing.Count() * BestYield + 2 * BestYield < Sight.GranaryRoom)
        .OrderByDescending(crop => Math.Max(wants[crop.sn], 0))
        .ThenBy(static crop => GameUtil.GetItemCount(crop.sn) + Growing.Count(growing => growing.Item == crop.sn) * Yield)
        .FirstOrDefault();

    private string SeedOf(ConfBotany crop)
    {
        // The number of crops bounds the turning of pages, so a seed that is nowhere ends in the
        // exception and not in an endless search.
        for (var page = 0; page < ConfBotany.array.Count; page++)
        {
            if (Sight.Entries($"{Tray}/Mask/HorizontalGroup").Find(seed => Sight.Item($"{seed}/Image/zhongzhiwu") == crop.sn) is { } found)
                return $"{found}/Image";
            finger.Tap($"{Tray}/NextBtn");
        }

        throw new PlayException($"the tray has no seed of crop {crop.sn}");
    }

    /// <summary>A stroke may meet other plots on its way, and run out of seeds or room there.</summary>
    private void Work(string tool, List<Block> plots, Predicate<Block> isDone)
    {
        // Counted before the stroke, since success is a rise in this number over all plots; a
        // single changed plot is enough.
        var before = Plots.FindAll(isDone).Count;
        finger.Stroke(tool, plots.Select(static plot => plot.Position));
        finger.Expect(() => Plots.FindAll(isDone).Count > before, $"the work of {tool}");
        finger.Rest();
    }
}
