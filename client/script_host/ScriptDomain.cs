using System.Collections;
using System.Reflection;
using System.Runtime.Loader;
using BrixGame.ScriptHost;

namespace BrixGame;

/// <summary>Holds the downloaded scripts, apart from the game's own code. One a run.</summary>
/// <remarks>
/// The scripts are read first. Then the ways between them and the client are registered, and only then are they bound:
/// checked against those, rewritten to use them, and handed to the runtime.
/// </remarks>
public sealed class ScriptDomain : IDisposable
{
    private const BindingFlags OwnInstanceMembers = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private readonly RegistrationTable<Type, CrossBindingAdaptor> adaptors;
    private readonly RegistrationTable<MethodInfo, Redirection> redirections;
    private readonly Dictionary<(Type Type, string Name, int Parameters), MethodInvoker?> methods = [];
    private readonly Dictionary<string, Type> hostBases = [];
    private byte[] source = [];
    private ScriptModule? unbound;
    private Assembly? scripts;

    public ScriptDomain() : this(null)
    {
    }

    /// <param name="isLeftOut">Picks registrations that are not taken, to show what needs them.</param>
    internal ScriptDomain(Predicate<Registration>? isLeftOut)
    {
        Registrations = new Registrations(isLeftOut);
        (adaptors, redirections) = (new(Registrations), new(Registrations));
        DelegateManager = new DelegateManager(Registrations);
    }

    public DelegateManager DelegateManager { get; }

    /// <summary>None unless it was started.</summary>
    public ScriptDebugService? DebugService { get; private set; }

    /// <summary>The classes of the scripts; none before they are bound.</summary>
    public IReadOnlyList<Type> Types { get; private set; } = [];

    internal Registrations Registrations { get; }

    internal CrossBindingAdaptor? RoutineAdaptor => adaptors.Find(typeof(IEnumerator));

    /// <summary>Reads an assembly whose signature has been checked.</summary>
    /// <exception cref="BadImageFormatException">It is none.</exception>
    public void LoadAssembly(byte[] assembly) => (source, unbound) = (assembly, new ScriptModule(assembly, this));

    /// <param name="port">0 for any that is free.</param>
    public void StartDebugService(int port) => DebugService = new ScriptDebugService(port, Registrations);

    public void RegisterCrossBindingAdaptor(CrossBindingAdaptor adaptor) =>
        adaptors.Add(adaptor.BaseHostType ?? adaptor.BaseHostTypes.First(static type => type == typeof(IEnumerator)), adaptor);

    public void RegisterRedirection(MethodInfo method, Redirection.Function function) => redirections.Add(method, new Redirection(method, function));

    /// <summary>Every breach of the rules for scripts, as "Class.Method: what is wrong, what to do".</summary>
    public IReadOnlyCollection<string> Check()
    {
        // A reading of its own: the other one may be rewritten meanwhile.
        using var module = new ScriptModule(source, this);
        return ScriptChecker.Check(module);
    }

    /// <summary>Opens to the scripts what they may use of the client, and makes them ready to run.</summary>
    /// <exception cref="ScriptsRefusedException">They break a rule, or do not load.</exception>
    public void RegisterBindings()
    {
        using var module = unbound ?? throw new InvalidOperationException("no scripts wait to be bound");
        var (image, links) = CheckAndRewrite(module);
        foreach (var type in module.Types)
        {
            if (module.AdaptorOf(type) is { BaseHostType: { } hostBase })
                hostBases[HostMembers.RuntimeName(type)] = hostBase;
        }

        (source, unbound) = ([], null);
        Load(image, links);
    }

    /// <summary>The class of the client from which a script class was written to derive; none if there is none.</summary>
    public Type? HostBaseOf(Type scriptType) => hostBases.GetValueOrDefault(scriptType.FullName!);

    /// <summary>A static method by its class, its name and how many parameters it has.</summary>
    /// <exception cref="MissingMethodException">The scripts have none.</exception>
    public Func<object?[], object?> Find(string type, string method, int parameters)
    {
        var found = scripts?.GetType(type) is { } owner ? Named(owner, method, parameters, BindingFlags.Public | BindingFlags.Static) : null;
        var invoker = MethodInvoker.Create(found ?? throw new MissingMethodException(type, method));
        return arguments => invoker.Invoke(null, arguments.AsSpan());
    }

    /// <summary>The method of a script class, or of the script classes above it, by its name and how many parameters it has.</summary>
    public MethodInvoker? GetMethod(Type scriptType, string name, int parameters)
    {
        if (scriptType == typeof(ScriptObject))
            return null;

        if (!methods.TryGetValue((scriptType, name, parameters), out var method))
        {
            var own = Named(scriptType, name, parameters, OwnInstanceMembers);
            method = own is null ? GetMethod(scriptType.BaseType!, name, parameters) : MethodInvoker.Create(own);
            methods[(scriptType, name, parameters)] = method;
        }

        return method;
    }

    /// <summary>Runs a script method. What it throws reaches the caller as it is.</summary>
    public object? Invoke(MethodInvoker method, ScriptObject instance, Span<object?> arguments = default) => method.Invoke(instance, arguments);

    public void Dispose()
    {
        DebugService?.Dispose();
        unbound?.Dispose();
    }

    internal CrossBindingAdaptor? AdaptorFor(Type hostBase) => adaptors.Find(hostBase);

    internal Redirection? RedirectionOf(MethodInfo method) => redirections.Find(method.GetBaseDefinition());

    private static MethodInfo? Named(Type type, string name, int parameters, BindingFlags among) =>
        type.GetMember(name, MemberTypes.Method, among).Cast<MethodInfo>().FirstOrDefault(method => method.GetParameters().Length == parameters);

    private static void RefuseFor(IReadOnlyCollection<string> breaches)
    {
        if (breaches.Count > 0)
            throw new ScriptsRefusedException(breaches);
    }

    /// <summary>The player waits for both, and they take about as long: so they run side by side.</summary>
    private (MemoryStream Image, ScriptLinks Links) CheckAndRewrite(ScriptModule module)
    {
        var checking = Task.Run(Check);
        (MemoryStream, ScriptLinks) rewritten;
        try
        {
            var links = ScriptRewriter.Rewrite(module);
            rewritten = (module.Write(), links);
        }
        catch
        {
            // Scripts that break a rule may trip the rewriting up; the breach says more.
            RefuseFor(checking.GetAwaiter().GetResult());
            throw;
        }

        RefuseFor(checking.GetAwaiter().GetResult());
        return rewritten;
    }

    private void Load(MemoryStream image, ScriptLinks links)
    {
        try
        {
            scripts = new AssemblyLoadContext("scripts").LoadFromStream(image);
            Types = scripts.GetTypes();
            links.Fill(scripts);
        }
        catch (ReflectionTypeLoadException e)
        {
            throw new ScriptsRefusedException(e.LoaderExceptions.Select(static fault => fault!.Message).Distinct());
        }
    }
}
