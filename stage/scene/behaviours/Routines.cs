/*
 * Keeps a list of unfinished routines and moves each on by at most one step in a pass. Start takes
 * the first step at once and lists the routine only if more is to come. Update and EndOfFrame then
 * go through the list, split by whether a routine waits for Wait.EndOfFrame. Stopping only sets
 * IsDone; the finished ones are removed after the last pass, so the indexes in Run hold while
 * steps start or stop others.
 */
using System.Collections;

namespace Stage;

/// <summary>Runs the routines: after the updates of each frame, and those that wait for its end after drawing.</summary>
internal static class Routines
{
    private static readonly List<Routine> running = [];

    public static Routine Start(Behaviour owner, IEnumerator steps, string name)
    {
        var routine = new Routine(owner, steps, name);
        if (!owner || !owner.SceneObject.ActiveInHierarchy)
        {
            Log.Error($"{owner.SceneObject.Path}: a routine cannot start on an inactive object");
            routine.IsDone = true;
            return routine;
        }
        Advance(routine);
        if (!routine.IsDone)
            running.Add(routine);
        return routine;
    }

    /// <summary>
    /// A null name stops all of the owner's routines; inner ones share the outer's name and stop
    /// with it.
    /// </summary>
    public static void Stop(Behaviour owner, string? name)
    {
        foreach (var routine in running)
            if (routine.Owner == owner && (name is null || routine.Name == name))
                routine.IsDone = true;
    }

    public static void Update() => Run(endOfFrame: false);

    public static void EndOfFrame()
    {
        Run(endOfFrame: true);
        running.RemoveAll(static r => r.IsDone);
    }

    public static void Clear() => running.Clear();

    private static void Run(bool endOfFrame)
    {
        // Routines started during this pass lie beyond the count: they have already had their
        // first step.
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var routine = running[i];
            routine.IsDone |= routine.Owner.IsDestroyed;
            if (!routine.IsDone && ReferenceEquals(routine.WaitsFor, Wait.EndOfFrame) == endOfFrame && IsDue(routine))
                Advance(routine);
        }
    }

    /// <summary>
    /// After yielding null in frame 7, a routine is due from frame 8.
    /// </summary>
    private static bool IsDue(Routine routine) => routine.WaitsFor switch
    {
        null => routine.ResumedIn < Time.FrameCount,
        Wait wait => (wait.IsReal ? Time.UnscaledNow : Time.Now) >= routine.Until,
        IWaitable thing => thing.IsDone,
        _ => true,
    };

    private static void Advance(Routine routine)
    {
        try
        {
            routine.ResumedIn = Time.FrameCount;
            if (!routine.Steps.MoveNext())
            {
                routine.IsDone = true;
                return;
            }
            // An inner enumerator runs as its own routine, and the outer one waits until that is
            // done, even if it failed.
            routine.WaitsFor = routine.Steps.Current switch
            {
                IEnumerator inner => Start(routine.Owner, inner, routine.Name),
                var other => other,
            };
            if (routine.WaitsFor is Wait wait)
                routine.Until = (wait.IsReal ? Time.UnscaledNow : Time.Now) + wait.Duration;
        }
        catch (Exception e)
        {
            routine.IsDone = true;
            Guard.Report(routine.Owner, e);
        }
    }
}
