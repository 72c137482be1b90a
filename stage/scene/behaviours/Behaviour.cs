using System.Collections;

namespace Stage;

/// <summary>A component with a say in every frame, with routines and delayed calls.</summary>
/// <remarks>Only the frame callbacks that a class overrides cost anything.</remarks>
public abstract class Behaviour : Component
{
    internal readonly BehaviourType Kind;
    internal int UpdateSlot = -1, LateSlot = -1, FixedSlot = -1;
    internal bool IsStarted, IsWaitingForStart;

    protected Behaviour() => Kind = BehaviourType.Of(GetType());

    /// <summary>Once, at the start of the first frame after the behaviour was enabled.</summary>
    protected internal virtual void OnStart() { }

    protected internal virtual void OnUpdate() { }

    /// <summary>After all updates and after the animation was written to the bones.</summary>
    protected internal virtual void OnLateUpdate() { }

    protected internal virtual void OnFixedUpdate() { }

    /// <summary>Starts a routine: it runs to its first wait at once and ends with the behaviour or when the object is deactivated.</summary>
    /// <remarks>It may yield null (next frame), a <see cref="Wait"/>, another <see cref="Routine"/> or any <see cref="IWaitable"/>.</remarks>
    public Routine StartRoutine(IEnumerator steps, string name = "") => Routines.Start(this, steps, name);

    public void StopRoutine(Routine? routine) => routine?.Stop();

    /// <summary>Stops all routines of the behaviour that were started under the name.</summary>
    public void StopRoutine(string name) => Routines.Stop(this, name);

    public void StopAllRoutines() => Routines.Stop(this, null);

    /// <summary>Calls once after the delay in game time, or again and again when <paramref name="repeat"/> is above 0.</summary>
    public void CallLater(Action action, float delay, float repeat = 0) => DelayedCalls.Add(this, action, delay, repeat);

    internal override void Activated() => Behaviours.Add(this);

    internal override void Deactivated() => Behaviours.Remove(this);

    internal override void Asleep() => Routines.Stop(this, null);
}
