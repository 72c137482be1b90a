using System.Collections;

namespace Stage;

/// <summary>A running routine of a behaviour; others may wait for it.</summary>
public sealed class Routine : IWaitable
{
    internal readonly Behaviour Owner;
    internal readonly IEnumerator Steps;
    internal readonly string Name;
    internal object? WaitsFor;
    internal double Until;
    internal int ResumedIn = -1;

    internal Routine(Behaviour owner, IEnumerator steps, string name) => (Owner, Steps, Name) = (owner, steps, name);

    public bool IsDone { get; internal set; }

    public void Stop() => IsDone = true;
}
