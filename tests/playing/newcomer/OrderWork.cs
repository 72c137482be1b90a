using BrixGame;
using Stage;
using static BrixGame.BuildingType;

namespace Tests.Playing;

/// <summary>The newcomer reads the order board, delivers what he can, and turns away whom he has not pleased for long.</summary>
internal sealed class OrderWork(Finger finger)
{
    private const string Board = "UI-Orders/Window", Order = $"{Board}/Order";
    private const double LongestWait = 30 * 60;

    /// <summary>By note: what is asked for, and when he will look at it anyway. Nothing is, while the customer is on his way.</summary>
    private readonly Dictionary<string, (List<(int Item, int Amount)> Wishes, double Until)> notes = [];

    public int Delivered { get; private set; }

    public IEnumerable<(int Item, int Amount)> Wanted => notes.Values.SelectMany(static note => note.Wishes);

    public void Tend()
    {
        if (notes.Count > 0 && !notes.Keys.Any(IsDue) || !finger.Tap(Sight.All(BuildingFunctionEnum.OrderPanel)[0]))
            return;

        finger.Await(Board);
        while (Sight.Entries($"{Board}/Notes").Find(IsDue) is { } note)
            Serve(note);
        if (Sight.Has($"{Board}/GiftBtn"))
            finger.Tap($"{Board}/GiftBtn", static () => !Sight.Has($"{Board}/GiftBtn"));
        finger.Close($"{Board}/CloseBtn");
    }

    private bool IsDue(string note) =>
        !notes.TryGetValue(note, out var known) || Time.RealNow > known.Until || (known.Wishes.Count > 0 && known.Wishes.TrueForAll(Wants.CanSpare));

    private void Serve(string note)
    {
        if (!Sight.Has($"{note}/Picked"))
            finger.Tap(note, () => Sight.Has($"{note}/Picked"));

        if (notes.GetValueOrDefault(note).Wishes is { Count: > 0 } wishes)
        {
            if (wishes.TrueForAll(Wants.CanSpare))
                Deliver();
            else
                TurnAway();
        }

        notes[note] = Sight.Has(Order) ? (Sight.Costs($"{Order}/Wishes"), Time.RealNow + LongestWait) : ([], Time.RealNow + Sight.Seconds($"{note}/Wait/Text") + 1);
    }

    private void Deliver()
    {
        var coins = Sight.Coins;
        finger.Tap($"{Order}/DeliverBtn", () => Sight.Coins > coins);
        finger.Rest();
        Delivered++;
    }

    /// <summary>The first tap only asks whether he means it.</summary>
    private void TurnAway()
    {
        finger.Tap($"{Order}/RefuseBtn");
        finger.Tap($"{Order}/RefuseBtn");
        finger.Rest();
    }
}
