/*
 * Keeps the production buildings supplied with jobs through their screen. Tend decides from what
 * was noted at the last visit whether a workshop is worth a tap, Open takes finished goods until
 * the sheet appears, and Employ fills the queue and notes its new state. Places and Jobs read the
 * sheet on the screen, so they mean something only while it is open.
 */
using BrixGame;
using Stage;
using static BrixGame.BuildingType;

namespace Tests.Playing;

/// <summary>The newcomer keeps his workshops busy.</summary>
internal sealed class CraftWork(Finger finger)
{
    private const string Sheet = "UI-Production/Sheet";

    /// <summary>The most that one job takes of the depot.</summary>
    private const int Batch = 2;

    /// <summary>By workshop, as he has left it.</summary>
    private readonly Dictionary<long, (List<int> Jobs, bool IsFull, double DoneAt)> workshops = [];

    /// <summary>
    /// Counts the jobs as last noted, so a finished one stays in here until Employ next visits its
    /// workshop.
    /// </summary>
    public IEnumerable<(int Item, int Amount)> InHand =>
        workshops.Values.SelectMany(static workshop => workshop.Jobs).Select(static item => (item, Wants.RecipeOf(item)!.CompoundNum));

    private static List<string> Places => Sight.Entries($"{Sheet}/Queue").FindAll(static slot => !Sight.Has($"{slot}/Plus"));

    private static List<string> Jobs => Places.FindAll(static slot => Sight.Has($"{slot}/Icon"));

    public void Tend(Wants wants)
    {
        foreach (var workshop in Sight.All(BuildingFunctionEnum.Production))
        {
            // A workshop not yet visited counts as neither full nor done, so only a wanted recipe
            // leads him there.
            var (_, isFull, doneAt) = workshops.GetValueOrDefault(workshop.ObjectId, ([], false, double.MaxValue));
            var isDone = Time.RealNow >= doneAt;
            // Once a job is done, room in the depot alone decides; before that he needs a free
            // place and something to make.
            var isDue = isDone ? Sight.GoodsRoom >= Batch : !isFull && Choose(workshop, wants) is not null;
            if (isDue && Open(workshop))
                Employ(workshop, wants);
        }
    }

    private static ConfManufacture? Choose(Building workshop, Wants wants) => ConfManufacture.array.Find(recipe =>
        recipe.BuildSn == workshop.Conf!.sn && wants[recipe.CompoundSn] > 0 && ConfItem.Get(recipe.CompoundSn)!.openLevel <= Sight.Level && recipe.RawSn.Zip(recipe.RawNum).All(Wants.CanSpare));

    /// <summary>A tap takes what is done; only then does one open the screen.</summary>
    private bool Open(Building workshop)
    {
        do
        {
            var room = Sight.GoodsRoom;
            if (!finger.Tap(workshop))
                return false;

            // With too little room a tap may change nothing, so the last condition ends the wait
            // at once.
            finger.Expect(() => Sight.Has(Sheet) || Sight.GoodsRoom < room || room < Batch, $"the answer of the {workshop.Conf!.Name}");
            finger.Rest();
        }
        while (!Sight.Has(Sheet) && Sight.GoodsRoom >= Batch);
        // If the depot filled up first, the old note stays and a later Tend tries again.
        return Sight.Has(Sheet);
    }

    private void Employ(Building workshop, Wants wants)
    {
        while (Jobs.Count is var count && count < Places.Count && Choose(workshop, wants) is { } recipe)
        {
            if (Sight.Item($"{Sheet}/Chosen/Icon") != recipe.CompoundSn)
                finger.Tap(Sight.Entries($"{Sheet}/Recipes").Find(card => Sight.Item($"{card}/Icon") == recipe.CompoundSn)!);
            finger.Tap($"{Sheet}/Chosen/MakeBtn", () => Jobs.Count > count);
            // Later choices, here and in other workshops, see the lowered want: 3 wanted at 2 a
            // job goes to 1, then -1, which makes two jobs.
            wants[recipe.CompoundSn] -= recipe.CompoundNum;
        }

        // Only the first job's time counts, so he comes back before the whole queue is done. All
        // this must be read before the sheet closes.
        var doneAt = Jobs is [var first, ..] ? Time.RealNow + Sight.Seconds($"{first}/Way/num") : double.MaxValue;
        workshops[workshop.ObjectId] = (Jobs.ConvertAll(static slot => Sight.Item($"{slot}/Icon")), Jobs.Count == Places.Count, doneAt);
        finger.Close($"{Sheet}/CloseBtn");
    }
}
