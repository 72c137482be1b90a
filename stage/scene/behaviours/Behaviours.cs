/*
 * Holds enabled behaviours in a waiting list until Start runs their OnStart once and enters them
 * into the callback lists their class has overrides for. The frame calls then run those lists.
 * Each behaviour stores its own index for each list, so removal needs no search; it leaves a hole
 * that is closed before the next addition or run.
 */
namespace Stage;

/// <summary>The behaviours at work, and their callbacks in order.</summary>
internal static class Behaviours
{
    private static readonly List<Behaviour> waiting = [];
    private static readonly CallbackList updates = new(static b => ref b.UpdateSlot);
    private static readonly CallbackList lateUpdates = new(static b => ref b.LateSlot);
    private static readonly CallbackList fixedUpdates = new(static b => ref b.FixedSlot);

    public static void Add(Behaviour behaviour)
    {
        if (behaviour.IsWaitingForStart)
            return;
        behaviour.IsWaitingForStart = true;
        waiting.Add(behaviour);
    }

    /// <summary>
    /// A behaviour still waiting for its start stays queued; Start skips it if it is inactive by
    /// then.
    /// </summary>
    public static void Remove(Behaviour behaviour)
    {
        updates.Remove(behaviour);
        lateUpdates.Remove(behaviour);
        fixedUpdates.Remove(behaviour);
    }

    /// <summary>Starts what was enabled since the last frame; from now on it takes part in the updates.</summary>
    public static void Start()
    {
        // A start may enable more behaviours; they start in the same pass, so that nothing is updated unstarted.
        for (var i = 0; i < waiting.Count; i++)
        {
            var behaviour = waiting[i];
            // Cleared before OnStart, so a behaviour switched off and on again in there can queue
            // a second time; the callback lists ignore one they already hold.
            behaviour.IsWaitingForStart = false;
            if (!behaviour.IsActive)
                continue;
            var kind = behaviour.Kind;
            if (!behaviour.IsStarted)
            {
                // Set before the call, so a later enabling does not repeat OnStart, even if it
                // threw.
                behaviour.IsStarted = true;
                if (kind.Starts)
                    Guard.Run(behaviour, static b => ((Behaviour)b).OnStart());
                // OnStart may have switched the behaviour off; entering it now would update it
                // while inactive.
                if (!behaviour.IsActive)
                    continue;
            }
            if (kind.Updates)
                updates.Add(behaviour);
            if (kind.LateUpdates)
                lateUpdates.Add(behaviour);
            if (kind.FixedUpdates)
                fixedUpdates.Add(behaviour);
        }
        waiting.Clear();
    }

    public static void FixedUpdate() => fixedUpdates.Run(static b => b.OnFixedUpdate());

    public static void Update() => updates.Run(static b => b.OnUpdate());

    public static void LateUpdate() => lateUpdates.Run(static b => b.OnLateUpdate());

    public static void Clear()
    {
        waiting.Clear();
        updates.Clear();
        lateUpdates.Clear();
        fixedUpdates.Clear();
    }

    /// <summary>One kind of callback: ordered by class, then by age. Entries may leave while it runs; new ones join between frames.</summary>
    private sealed class CallbackList(CallbackList.Slot slotOf)
    {
        public delegate ref int Slot(Behaviour behaviour);

        /// <summary>
        /// An entry's slot equals its index here; -1 means the behaviour is not in the list.
        /// </summary>
        private readonly List<Behaviour?> entries = [];
        private bool hasHoles;

        public void Add(Behaviour behaviour)
        {
            ref var slot = ref slotOf(behaviour);
            if (slot >= 0)
                return;
            // The search below reads the order of the entries it passes and must not meet a hole.
            if (hasHoles)
                Tidy();
            // Walks back past higher orders only, so equals keep their order of joining: order 0
            // added to 0, 0, 5 lands at index 2 and the 5 moves to 3.
            var at = entries.Count;
            while (at > 0 && entries[at - 1]!.Kind.Order > behaviour.Kind.Order)
                at--;
            entries.Insert(at, behaviour);
            slot = at;
            for (var i = at + 1; i < entries.Count; i++)
                if (entries[i] is { } moved)
                    slotOf(moved) = i;
        }

        public void Remove(Behaviour behaviour)
        {
            ref var slot = ref slotOf(behaviour);
            if (slot < 0)
                return;
            // Only blanked, because taking it out would shift later entries under a running loop
            // and make their slots wrong.
            entries[slot] = null;
            slot = -1;
            hasHoles = true;
        }

        public void Run(Action<Behaviour> callback)
        {
            if (hasHoles)
                Tidy();
            var count = entries.Count;
            for (var i = 0; i < count; i++)
            {
                if (entries[i] is not { } behaviour)
                    continue;
                try
                {
                    callback(behaviour);
                }
                catch (Exception e)
                {
                    Guard.Report(behaviour, e);
                }
            }
        }

        public void Clear()
        {
            foreach (var behaviour in entries)
                if (behaviour is not null)
                    slotOf(behaviour) = -1;
            entries.Clear();
            hasHoles = false;
        }

        private void Tidy()
        {
            // Entries move down in order: A, hole, B becomes A, B, and B's slot goes from 2 to 1.
            var to = 0;
            for (var i = 0; i < entries.Count; i++)
            {
                if (entries[i] is not { } behaviour)
                    continue;
                entries[to] = behaviour;
                slotOf(behaviour) = to++;
            }
            entries.RemoveRange(to, entries.Count - to);
            hasHoles = false;
        }
    }
}
