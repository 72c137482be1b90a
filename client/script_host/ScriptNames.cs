namespace BrixGame.ScriptHost;

/// <summary>Names for the log that look through proxies and converted callbacks.</summary>
internal static class ScriptNames
{
    public static string OfClass(object thing) => ScriptObject.ClassOf(thing).Name;

    public static string OfHandler(Delegate handler)
    {
        var method = ScriptCallable.Behind(handler).Method;
        var owner = handler.Target is IScriptProxy proxy ? proxy.ScriptInstance.GetType() : method.DeclaringType;
        // A lambda lives in a class that the compiler has made within its writer's.
        while (owner is { Name: ['<', ..], DeclaringType: { } writer })
            owner = writer;
        return $"{owner?.Name}.{method.Name}";
    }

    /// <summary>A type as one would write it, without namespaces.</summary>
    public static string OfType(Type type)
    {
        if (type.IsGenericType)
            return $"{type.Name.Split('`')[0]}<{string.Join(", ", type.GetGenericArguments().Select(OfType))}>";
        return type is { IsGenericParameter: false, DeclaringType: { } outer } ? $"{outer.Name}.{type.Name}" : type.Name;
    }
}
