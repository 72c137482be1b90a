/*
 * Compares what a building on the screen says about its work with the server's record of the same
 * building. Fault turns both sides into lists of Entry, a text with the seconds left, and picks
 * the lists by the kind that the script object reports. The overloads that take a ScriptThing read
 * the game's side, those that take a Record read the server's. Both of a pair must word and order
 * their entries alike, because these are matched by position and text, with leeway only in time.
 */
using BrixGame;
using BrixGame.ScriptHost;
using msg;
using Peers.Game.Rules;
using Record = Peers.Game.Rules.Building;

namespace Tests.Playing;

/// <summary>Holds the animals, the workshops' queues and the orders against the server's.</summary>
internal sealed class WorkInspection(Village village)
{
    public string? Fault(BrixGame.Building shown, Record real)
    {
        var thing = new ScriptThing(ScriptObject.Behind(shown)!);
        (List<Entry> Seen, List<Entry> Kept) work = thing.Kind switch
        {
            "Pen" => ([.. Animals(thing)], [.. Animals(real)]),
            "Workshop" => ([Places(thing.Get<int>("Places")), .. Jobs(thing)], [Places(ProductionRules.Places(real)), .. Jobs(real)]),
            "OrderBoard" => ([Gift(thing.Get<bool>("HasGift")), .. Orders(thing)], [Gift(village.Server.Rules.Orders.HasBonus(real)), .. Orders(real)]),
            _ => ([], []),
        };
        // Zip stops at the shorter list, so without the count a surplus entry would go unnoticed.
        // A kind without a case gives two empty lists, which agree.
        var agrees = work.Seen.Count == work.Kept.Count && work.Seen.Zip(work.Kept).All(static pair => pair.First.IsLike(pair.Second));
        return agrees ? null : $"{shown.Conf!.Name} {real.Id} has [{string.Join(", ", work.Seen)}] on the screen, [{string.Join(", ", work.Kept)}] on the server";
    }

    private static Entry Places(int count) => new($"{count} places");

    private static Entry Gift(bool isThere) => new(isThere ? "a gift" : "no gift");

    /// <summary>
    /// The server's side says only hungry or fed, so an animal that is waiting on the screen is
    /// reported as a disagreement.
    /// </summary>
    private static IEnumerable<Entry> Animals(ScriptThing pen) =>
        from animal in pen.Each("Animals")
        let mood = animal.Get<bool>("IsWaiting") ? "waiting" : animal.Get<bool>("IsHungry") ? "hungry" : "fed"
        select new Entry(mood, animal.Get<float>("Left"));

    private static IEnumerable<Entry> Jobs(ScriptThing workshop) =>
        from job in workshop.Each("Jobs") select new Entry($"recipe {job.Get<ConfManufacture>("Recipe").Sn}", job.Get<float>("Left"));

    private static IEnumerable<Entry> Orders(ScriptThing board) =>
        from customer in board.Each("Customers")
        let wishes = customer.Each("Wishes").Select(static wish => (wish.Get<int>(nameof(DItem.Id)), wish.Get<int>(nameof(DItem.Num))))
        orderby customer.Get<int>("Id")
        select new Entry($"{customer.Get<string>("Name")} gives {customer.Get<int>("Coins")} for {string.Concat(wishes)}", customer.Get<float>("Wait"));

    private IEnumerable<Entry> Animals(Record pen) => from readyAt in pen.Animals select new Entry(readyAt == PenRules.Hungry ? "hungry" : "fed", Until(readyAt));

    private IEnumerable<Entry> Jobs(Record workshop) => from job in workshop.Jobs select new Entry($"recipe {job.Recipe}", Until(job.DoneAt));

    private IEnumerable<Entry> Orders(Record board) =>
        from order in board.Orders
        let wishes = order.Wanted.Select(static goods => (goods.Item, goods.Amount))
        orderby order.Id
        select new Entry($"{order.Customer} gives {order.Coins} for {string.Concat(wishes)}", Until(order.OpenAt));

    /// <summary>
    /// The clock counts milliseconds: a time 12500 ahead gives 12.5. A time that has passed gives a
    /// negative number.
    /// </summary>
    private float Until(long time) => (time - village.Server.Clock.Now) / 1000f;

    /// <param name="Left">Seconds until it is ready.</param>
    private sealed record Entry(string What, float Left = 0)
    {
        /// <summary>
        /// Times below 0 count as 0, so -30 and -2 are alike: what is ready may have been so for
        /// any time.
        /// </summary>
        public bool IsLike(Entry other) => What == other.What && Math.Abs(Math.Max(0, Left) - Math.Max(0, other.Left)) * 1000 <= FarmInspection.Leeway;

        public override string ToString() => Left > 0 ? $"{What} in {Left:f0} s" : What;
    }
}
