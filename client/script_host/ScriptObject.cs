using System.Reflection;

namespace BrixGame.ScriptHost;

/// <summary>The base that the scripts' classes have once they are loaded, whatever they were written to derive from.</summary>
public abstract class ScriptObject
{
    /// <summary>The proxy that stands for it in the client; none if its class was written without a base of the client.</summary>
    public IScriptProxy? HostInstance { get; private set; }

    /// <summary>What the client holds of an object that may be one of the scripts.</summary>
    internal static object? ForHost(object? thing) => (thing as ScriptObject)?.HostInstance ?? thing;

    /// <summary>The script object behind a proxy; anything else as it is.</summary>
    internal static object? Behind(object? thing) => (thing as IScriptProxy)?.ScriptInstance ?? thing;

    /// <summary>The class that something was written as: all script classes of one base share the class of their proxies.</summary>
    internal static Type ClassOf(object thing) => Behind(thing)!.GetType();

    /// <summary>Makes an object of a class of the scripts or of the client, and answers what the client holds of it.</summary>
    /// <param name="parameters">Those of the constructor; it gets no arguments.</param>
    internal static object Instantiate(Type type, params Type[] parameters)
    {
        var constructor = type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, parameters);
        return ForHost(constructor!.Invoke(BindingFlags.DoNotWrapExceptions, null, [], null))!;
    }

    /// <summary>Gives it its proxy, unless a constructor of a class further down has done so.</summary>
    internal IScriptProxy Attach(ScriptDomain domain, CrossBindingAdaptor adaptor)
    {
        if (HostInstance is not null)
            return HostInstance;

        adaptor.CountUse();
        return HostInstance = adaptor.CreateHostInstance(domain, this);
    }
}
