/*
 * Looks up by reflection which frame callbacks a class overrides and keeps the answer per type, so
 * each later instance of the class gets it from the dictionary.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Stage;

/// <summary>Which frame callbacks a behaviour class overrides, and its place in the order of updates.</summary>
internal sealed class BehaviourType
{
    private static readonly ConcurrentDictionary<Type, BehaviourType> known = new();

    public readonly bool Starts, Updates, LateUpdates, FixedUpdates;
    public readonly int Order;

    private BehaviourType(Type type)
    {
        Starts = Overrides(type, nameof(Behaviour.OnStart));
        Updates = Overrides(type, nameof(Behaviour.OnUpdate));
        LateUpdates = Overrides(type, nameof(Behaviour.OnLateUpdate));
        FixedUpdates = Overrides(type, nameof(Behaviour.OnFixedUpdate));
        Order = type.GetCustomAttribute<FrameOrderAttribute>()?.Order ?? 0;
    }

    public static BehaviourType Of(Type type) => known.GetOrAdd(type, static t => new BehaviourType(t));

    /// <summary>
    /// The lookup finds the most derived parameterless version, so an override inherited from a
    /// class between counts too; only the empty one declared in Behaviour itself gives false.
    /// </summary>
    private static bool Overrides(Type type, string method) =>
        type.GetMethod(method, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, [])!.DeclaringType != typeof(Behaviour);
}
