namespace Tests.Playing;

/// <summary>Finds what a play names by its class, so that nobody keeps a list of them.</summary>
internal static class Named
{
    public static T Make<T>(PlayLine line, string name)
    {
        var type = typeof(Named).Assembly.GetTypes().FirstOrDefault(type =>
            type.IsAssignableTo(typeof(T)) && !type.IsAbstract && type.Name.Equals(name, StringComparison.OrdinalIgnoreCase));
        return (T)Activator.CreateInstance(type ?? throw line.Fault($"there is no {typeof(T).Name} called {name}"))!;
    }
}
