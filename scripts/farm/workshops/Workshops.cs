/*
 * Applies the server's answers about workshops to the buildings they concern. Start registers a
 * handler for four kinds of answer. A handler that finds something to do hands Change a single
 * step, and Change looks up the building, takes the step and only then raises Changed, so
 * listeners see the new state.
 */
using msg;

namespace BrixGame;

/// <summary>What the server tells about the workshops.</summary>
public sealed class Workshops : BrixModule
{
    /// <summary>A workshop has something else in hand, or more places.</summary>
    public static event Action? Changed;

    public override void Start()
    {
        Server.On<SCManufactureResult>(static answer =>
        {
            if (answer.Result)
                Change(answer.Id, workshop => workshop.Begin(answer.Sn));
        });
        Server.On<SCManufactureItemChangeResult>(static answer =>
        {
            if (answer.ExtList is { Count: > 0 } things)
                Change(answer.Id, workshop => workshop.HandOut(things));
        });
        Server.On<SCManufactureSpeedResult>(static answer =>
        {
            if (answer.Result)
                Change(answer.Id, static workshop => workshop.Hurry());
        });
        Server.On<SCManufactureDeblockResult>(static answer =>
        {
            if (answer.Result)
                Change(answer.Id, workshop => workshop.Widen(answer.Num, answer.Diamond));
        });
    }

    private static void Change(long id, Action<Workshop> change)
    {
        // An id without a building, or of one that is no workshop, ends here: nothing changes and
        // nobody is told.
        if (Building.FromIdGetBuilding(id) is not Workshop workshop)
            return;

        change(workshop);
        Changed?.Invoke();
    }
}
