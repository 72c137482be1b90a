using System.Reflection;

namespace Stage;

/// <summary>The component types that templates may name, and the types of data assets.</summary>
public static class ComponentTypes
{
    private static readonly Dictionary<string, Type> byName = [];
    private static readonly Dictionary<string, Type> data = [];

    static ComponentTypes() => Register(typeof(Component).Assembly);

    public static IEnumerable<string> Names => byName.Keys;

    /// <summary>Registers every component and data asset class of an assembly under its plain name.</summary>
    public static void Register(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
            if (!type.IsAbstract && !type.IsGenericTypeDefinition && (type.IsSubclassOf(typeof(Component)) || type.IsSubclassOf(typeof(DataAsset))))
                (type.IsSubclassOf(typeof(Component)) ? byName : data)[type.Name] = type;
    }

    public static Type? FindData(string name) => data.GetValueOrDefault(name);

    public static Type? Find(string name) => byName.GetValueOrDefault(name);
}
