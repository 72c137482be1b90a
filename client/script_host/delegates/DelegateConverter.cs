using System.Runtime.CompilerServices;

namespace BrixGame.ScriptHost;

/// <summary>Makes callbacks of one delegate type out of script methods.</summary>
internal sealed class DelegateConverter(Type hostType, Type shape, Func<ScriptCallable, Delegate> convert) : Registration
{
    /// <summary>What has been made for the methods of an object, for as long as that lives.</summary>
    private readonly ConditionalWeakTable<object, Dictionary<Delegate, Delegate>> made = [];

    /// <summary>The shape that must be registered for it.</summary>
    public Type Shape => shape;

    /// <summary>As what it is given the script method: the shape, but with the result that the client's type promises.</summary>
    public Type CallableType => shape.Name.StartsWith("Func", StringComparison.Ordinal)
        ? shape.GetGenericTypeDefinition().MakeGenericType([.. shape.GenericTypeArguments[..^1], hostType.GetMethod("Invoke")!.ReturnType])
        : shape;

    /// <summary>The same method of the same object always gives the same callback: else one that was added could not be removed.</summary>
    public Delegate Convert(Delegate script)
    {
        CountUse();
        var callbacks = made.GetOrCreateValue(script.Target ?? this);
        if (!callbacks.TryGetValue(script, out var callback))
            callbacks[script] = callback = convert(new ScriptCallable(script));
        return callback;
    }

    public override string ToString() => $"converter {ScriptNames.OfType(hostType)}";
}
