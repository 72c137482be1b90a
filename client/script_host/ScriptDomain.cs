using System.Reflection;
using System.Runtime.Loader;

namespace BrixGame;

/// <summary>Holds the downloaded scripts, apart from the game's own code. One a run.</summary>
public sealed class ScriptDomain
{
    private readonly AssemblyLoadContext context = new("scripts");
    private Assembly? scripts;

    /// <summary>The classes of the scripts; none before they are loaded.</summary>
    public IReadOnlyList<Type> Types => scripts?.GetTypes() ?? [];

    /// <summary>Loads an assembly whose signature has been checked.</summary>
    public void LoadAssembly(byte[] assembly)
    {
        using var stream = new MemoryStream(assembly);
        scripts = context.LoadFromStream(stream);
    }

    /// <summary>A static method by its class, its name and how many parameters it has.</summary>
    /// <exception cref="MissingMethodException">The scripts have none.</exception>
    public Func<object?[], object?> Find(string type, string method, int parameters)
    {
        var found = scripts?.GetType(type)?.GetMethods(BindingFlags.Public | BindingFlags.Static)
            .FirstOrDefault(candidate => candidate.Name == method && candidate.GetParameters().Length == parameters)
            ?? throw new MissingMethodException(type, method);
        return arguments => found.Invoke(null, BindingFlags.DoNotWrapExceptions, null, arguments, null);
    }
}
