namespace BrixGame.ScriptHost;

/// <summary>Opens one base of the client to the scripts, and makes the proxy for every script object that derives from it.</summary>
public abstract class CrossBindingAdaptor : Registration
{
    /// <summary>The class that scripts may derive from; none for an adaptor of interfaces.</summary>
    public abstract Type? BaseHostType { get; }

    /// <summary>The interfaces that it stands for instead.</summary>
    public virtual IReadOnlyList<Type> BaseHostTypes => [];

    /// <summary>The class of its proxies.</summary>
    public abstract Type AdaptorType { get; }

    public abstract IScriptProxy CreateHostInstance(ScriptDomain domain, ScriptObject instance);

    public override string ToString() => $"adaptor {GetType().Name}";
}
