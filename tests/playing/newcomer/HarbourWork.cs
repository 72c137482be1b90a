/*
 * Keeps the dock going: while it is invalid he pays for the repair once level and coins suffice,
 * and otherwise he opens its window, fills boxes with what he can spare and sails when none is
 * left to fill. What the other boxes ask for stays in Wanted, from which Newcomer makes its plans.
 */
using BrixGame;
using Stage;
using static BrixGame.BuildingType;

namespace Tests.Playing;

/// <summary>The newcomer repairs the harbour, and loads its ships.</summary>
internal sealed class HarbourWork(Finger finger)
{
    private const string Window = "UI-chuanyun/Window", Agree = "UI-Alert/Window/Alert1/Button-QueRen";

    /// <summary>Seconds between two looks at the harbour when he has nothing to bring.</summary>
    private const double Pause = 30 * 60;

    private double nextLook;

    public int Sailed { get; private set; }

    /// <summary>What the boxes that are not full yet are to hold.</summary>
    public List<(int Item, int Amount)> Wanted { get; private set; } = [];

    private static Building Dock => Sight.All(BuildingFunctionEnum.Marina).OfType<ShipBuildHouse>().Single();

    private static List<string> EmptyBoxes => Sight.Entries($"{Window}/Boxes").FindAll(static box => Sight.Has($"{box}/Wanted"));

    public void Tend()
    {
        // A wanted item that he can now spare brings him back before nextLook has passed.
        if (Dock.InvalidBuild)
            Repair(Dock.ConfBuildingLimit!);
        else if ((Time.RealNow > nextLook || Wanted.Exists(Wants.CanSpare)) && finger.Tap(Dock))
            Load();
    }

    private void Repair(ConfBuildingLimit terms)
    {
        if (Sight.Level < terms.PreconditionValue[0] || Sight.Coins < terms.Value[0] || !finger.Tap(Dock))
            return;

        finger.Await(Agree);
        finger.Close(Agree);
        finger.Expect(static () => !Dock.InvalidBuild, "the repair");
        nextLook = Time.RealNow + 60;
    }

    private void Load()
    {
        finger.Await(Window);
        // Boxes and stock are read afresh on each turn, because loading one box can leave too
        // little for another.
        while (EmptyBoxes.Find(static box => Wants.CanSpare(Sight.Cost($"{box}/Wanted"))) is { } box)
            finger.Tap($"{box}/LoadBtn", () => Sight.Has($"{box}/Full"));

        (Wanted, nextLook) = (EmptyBoxes.ConvertAll(static box => Sight.Cost($"{box}/Wanted")), Time.RealNow + Pause);
        // An empty list alone proves nothing, as it would also come from a window without boxes;
        // hence the second test.
        var isFull = Wanted.Count == 0 && Sight.Has($"{Window}/Boxes");
        finger.Close(isFull ? $"{Window}/Voyage/SailBtn" : $"{Window}/CloseBtn");
        if (isFull)
            Sailed++;
    }
}
