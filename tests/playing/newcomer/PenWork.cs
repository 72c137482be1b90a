/*
 * Visits the pens that are due: buys animals, gathers what they give, feeds them, and notes how he
 * leaves each pen. That note decides when the next visit is worth a tap, and Feed turns its number
 * of animals into a demand for fodder. Within a visit the order matters, since the waiting times
 * read from the slots are joined by those of the animals just fed.
 */
using System.Numerics;
using BrixGame;
using Stage;
using static BrixGame.BuildingType;

namespace Tests.Playing;

/// <summary>The newcomer buys animals, feeds them, and fetches what they give.</summary>
internal sealed class PenWork(Finger finger)
{
    private const string Slots = "UI-WeiYang/Animals/Slots", Basket = "UI-WeiYang/ShouHuo/Image/Image", Bag = "UI-WeiYang/WeiYang/Image/Image";

    /// <summary>A stroke that meets every animal, from the middle of its pen.</summary>
    private static readonly Vector3[] round = [new(-1.1f, 0.1f, 0), new(1.1f, 0.1f, 0), new(1.1f, -0.3f, 0), new(-1.1f, -0.3f, 0)];

    /// <summary>By pen, as he has left it.</summary>
    private readonly Dictionary<long, (int Animals, bool IsHungry, double ReadyAt)> pens = [];

    /// <summary>
    /// A pen that he has not yet visited has no note and asks for 0.
    /// </summary>
    public IEnumerable<(int Item, int Amount)> Feed =>
        Sight.All(BuildingFunctionEnum.Incubation).Select(pen => (ConfFeed.Get(pen.Conf!.sn)!.EatSn, pens.GetValueOrDefault(pen.ObjectId).Animals));

    public void Tend()
    {
        foreach (var pen in Sight.All(BuildingFunctionEnum.Incubation))
        {
            var kind = ConfFeed.Get(pen.Conf!.sn)!;
            var (animals, isHungry, readyAt) = pens.GetValueOrDefault(pen.ObjectId);
            // Without a note readyAt is 0, so a new pen is due as soon as the goods depot has
            // room.
            var isDue = (Time.RealNow >= readyAt && Sight.GoodsRoom > 0) || (isHungry && HasFeed(kind)) || (animals < kind.MaxNum && CanAfford(kind));
            if (isDue && finger.Tap(pen))
                Tend(pen, kind);
        }
    }

    private static bool HasFeed(ConfFeed kind) => GameUtil.GetItemCount(kind.EatSn) > 0;

    private static bool CanAfford(ConfFeed kind) => Sight.Coins > 2 * kind.CostNum;

    private static List<string> Animals() => Sight.Entries(Slots).FindAll(static slot => !Sight.Has($"{slot}/Plus"));

    private void Tend(Building pen, ConfFeed kind)
    {
        finger.Await(Slots);
        // The count is taken anew on each turn, and the tap must raise it before the next
        // purchase.
        while (Animals().Count is var count && count < kind.MaxNum && CanAfford(kind))
            finger.Tap(Sight.Entries(Slots)[^1], () => Animals().Count > count);

        var animals = Animals().Count;
        var busy = Animals().FindAll(static slot => Sight.Has($"{slot}/Way")).ConvertAll(static slot => Sight.Seconds($"{slot}/Way/num"));
        if (Sight.Has(Basket) && Sight.GoodsRoom > 0)
            Use(Basket, pen, kind.GrowSn[0]);

        // With nothing to feed them the screen has closed by itself.
        var fed = Sight.Has(Bag) && HasFeed(kind) ? -Use(Bag, pen, kind.EatSn) : 0;
        // Feeding lowers the stock, so the negated answer of Use is the number fed: from 5 down to
        // 2 gives 3, and three more waiting times.
        busy.AddRange(Enumerable.Repeat(kind.Time, fed));
        // With 5 animals and 3 busy the pen is hungry, and ready when the first of the 3 is done.
        // A basket still there makes it ready at once; with nobody busy only feed or a purchase
        // brings him back.
        pens[pen.ObjectId] = (animals, busy.Count < animals, Sight.Has(Basket) ? 0 : busy.Count > 0 ? Time.RealNow + busy.Min() : double.MaxValue);
        finger.PutAway(Slots);
    }

    /// <summary>Answers by how much it has changed what he has of an item.</summary>
    private int Use(string tool, Building pen, int item)
    {
        // The difference is positive for gathering and negative for feeding.
        var before = GameUtil.GetItemCount(item);
        finger.Stroke(tool, round.Select(way => pen.Position + way));
        finger.Expect(() => GameUtil.GetItemCount(item) != before, $"the work of {tool}");
        finger.Rest();
        return GameUtil.GetItemCount(item) - before;
    }
}
