/*
 * Keeps the calls in one list that Update walks, running those that are due and then dropping the
 * finished ones and those whose owner was destroyed.
 */
namespace Stage;

/// <summary>The delayed and repeated calls of all behaviours, in game time.</summary>
internal static class DelayedCalls
{
    private static readonly List<Call> calls = [];

    public static void Add(Behaviour owner, Action action, float delay, float repeat) =>
        calls.Add(new Call(owner, action, repeat) { Due = Time.Now + delay });

    public static void Update()
    {
        // Calls added by an action land behind this count and wait for the next update.
        var count = calls.Count;
        for (var i = 0; i < count; i++)
        {
            var call = calls[i];
            // Catches up on missed repeats: due at 1 with repeat 0.5, an update at 2.2 calls three
            // times and leaves 2.5 as the next due time.
            while (call.IsWanted && Time.Now >= call.Due)
            {
                call.Due += call.Repeat;
                call.IsDone = call.Repeat <= 0;
                try
                {
                    call.Action();
                }
                catch (Exception e)
                {
                    Guard.Report(call.Owner, e);
                }
            }
        }
        if (count > 0)
            calls.RemoveAll(static c => !c.IsWanted);
    }

    public static void Clear() => calls.Clear();

    private sealed class Call(Behaviour owner, Action action, float repeat)
    {
        public readonly Behaviour Owner = owner;
        public readonly Action Action = action;
        public readonly float Repeat = repeat;
        public double Due;
        public bool IsDone;

        public bool IsWanted => !IsDone && Owner;
    }
}
