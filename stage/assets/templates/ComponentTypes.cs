using System.Reflection;

namespace Stage;

/// <summary>The component types that templates may name, and the types of data assets.</summary>
public static class ComponentTypes
{
    private static readonly Dictionary<string, Type> byName = [];
    private static readonly Dictionary<string, Type> data = [];

    static ComponentTypes() => Register(typeof(Component).Assembly);

    /// <summary>Registers every component and data asset class of an assembly under its plain name.</summary>
    /// <exception cref="InvalidOperationException">Two classes have one name.</exception>
    public static void Register(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
            // A private class is its owner's business, and no template's.
            if (!type.IsAbstract && !type.IsGenericTypeDefinition && !type.IsNestedPrivate && (type.IsSubclassOf(typeof(Component)) || type.IsSubclassOf(typeof(DataAsset))))
                Register(type);
    }

    internal static void Register(Type type)
    {
        var types = type.IsSubclassOf(typeof(Component)) ? byName : data;
        lock (types)
        {
            if (!types.TryAdd(type.Name, type) && types[type.Name] != type)
                throw new InvalidOperationException($"templates cannot tell {type.FullName} from {types[type.Name].FullName}: give one of them another name");
        }
    }

    public static Type? FindData(string name) => data.GetValueOrDefault(name);

    public static Type? Find(string name) => byName.GetValueOrDefault(name);
}
