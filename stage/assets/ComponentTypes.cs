using System.Reflection;

namespace Stage;

/// <summary>The component types that templates may name.</summary>
public static class ComponentTypes
{
    private static readonly Dictionary<string, Type> byName = [];

    static ComponentTypes() => Register(typeof(Component).Assembly);

    public static IEnumerable<string> Names => byName.Keys;

    /// <summary>Registers every component class of an assembly under its plain name.</summary>
    public static void Register(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
            if (type.IsSubclassOf(typeof(Component)) && !type.IsAbstract && !type.IsGenericTypeDefinition)
                byName[type.Name] = type;
    }

    public static Type? Find(string name) => byName.GetValueOrDefault(name);
}
