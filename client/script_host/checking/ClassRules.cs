/*
 * Checks how a script class is declared and adds what it finds to the shared Breaches, so that one
 * pass can report several faults. Check looks at a class's base, interfaces and overloads, and if
 * the class has an adaptor, also compares its methods with those that the proxy overrides. Two
 * facts about proxies carry the rules: script classes with the same base look like one class to
 * the client, and a proxy's members are matched to script methods by name and number of
 * parameters.
 */
using System.Reflection;
using Mono.Cecil;

namespace BrixGame.ScriptHost;

/// <summary>What a script class may derive from, implement and override.</summary>
internal sealed class ClassRules(ScriptModule module, Breaches breaches)
{
    private static readonly Type[] plainBases = [typeof(object), typeof(ValueType), typeof(Enum), typeof(MulticastDelegate)];

    /// <summary>The names and numbers of parameters of what each class of proxies overrides.</summary>
    private readonly Dictionary<Type, HashSet<string>> forwarded = [];

    public void Check(TypeDefinition type)
    {
        CheckBase(type);
        CheckInterfaces(type);
        CheckOverloads(type);
        // Without an adaptor there is no proxy that could call or miss a method, so the names of
        // the methods are free.
        if (module.AdaptorOf(type) is not { } adaptor)
            return;

        if (type.HasGenericParameters)
            breaches.Add(type, "is generic and has a base of the client", "write a class for each kind");
        foreach (var method in type.Methods)
        {
            if (method is { IsStatic: false, IsConstructor: false })
                CheckMethod(method, adaptor);
        }
    }

    /// <summary>Whether a method overrides one that no script class has brought.</summary>
    private static bool OverridesHost(MethodDefinition method)
    {
        // An explicit override names its targets itself; one target outside the scripts is enough.
        if (method.HasOverrides)
            return method.Overrides.Any(static overridden => ScriptModule.Own(overridden.DeclaringType) is null);
        // A method that is not virtual, or that opens a slot of its own, replaces nothing.
        if (!method.IsVirtual || method.IsNewSlot)
            return false;

        // Climbs through the scripts' own bases in search of the class that opened the slot. If
        // none did, the slot comes from outside the scripts. With B derived from A and A from
        // Building, B's override of a virtual method that A introduced gives false, and B's
        // override of Update gives true.
        for (var above = ScriptModule.Own(method.DeclaringType.BaseType); above is not null; above = ScriptModule.Own(above.BaseType))
        {
            if (above.Methods.Any(other => other.IsNewSlot && other.Name == method.Name && other.Parameters.Count == method.Parameters.Count))
                return false;
        }

        return true;
    }

    private void CheckBase(TypeDefinition type)
    {
        // The compiler's own attributes stand in the assembly too. A base that the game lacks is told of with the types.
        if (type.BaseType is not { } above || type.Namespace is "System.Runtime.CompilerServices" or "Microsoft.CodeAnalysis" || module.Host.TypeOf(above) is not { } host)
            return;

        if (!plainBases.Contains(host) && module.Domain.AdaptorFor(host) is null)
            breaches.Add(type, $"derives from {Breaches.Name(above)}, which has no adaptor", "derive from a base that has one, or use that class without extending it");
    }

    private void CheckInterfaces(TypeDefinition type)
    {
        foreach (var face in type.Interfaces)
        {
            var name = Breaches.Name(face.InterfaceType);
            if (module.HostBaseOf(type) is not null)
                breaches.Add(type, $"has a base of the client and implements {name}, which its proxy does not", "leave the interface to a plain class");
            else if (module.Host.TypeOf(face.InterfaceType) is { } host && (HostMembers.IsOfGame(host) || host == typeof(msg.IMessageBase)))
                breaches.Add(type, $"implements {name} of the client", "use a class of the client that does, or hand over a callback");
        }

        // The count is needed because TrueForAll also holds for an empty list. The iterator
        // classes of the compiler have the same interfaces and are let through.
        var steps = type.Interfaces.Where(static face => face.InterfaceType.Name.StartsWith("IEnumerator", StringComparison.Ordinal)).ToList();
        if (steps.Count > 0 && !ScriptModule.IsCompilerMade(type) && steps.TrueForAll(static face => ScriptModule.IsRoutine(face.InterfaceType)))
            breaches.Add(type, "is a routine written as a class", "write it as an iterator");
    }

    private void CheckMethod(MethodDefinition method, CrossBindingAdaptor adaptor)
    {
        var isForwarded = Forwarded(adaptor.AdaptorType).Contains($"{method.Name}/{method.Parameters.Count}");
        // Two combinations are right: an override that the proxy forwards, and a method of the
        // script's own that the proxy does not know. Only name and count matter, so a widget's new
        // method OnShow(int) is taken for the forwarded OnShow/1, though it overrides nothing.
        if (OverridesHost(method) == isForwarded)
            return;

        if (isForwarded)
            breaches.Add(method, $"would be called in the place of {adaptor.BaseHostType!.Name}.{method.Name}", "give it another name");
        else
            breaches.Add(method, $"overrides what {adaptor.GetType().Name} does not forward", "do it in a member that is forwarded");
    }

    /// <summary>Methods that are found by their signature must not have the same once script classes are their proxies.</summary>
    private void CheckOverloads(TypeDefinition type)
    {
        var signatures = new HashSet<string>();
        foreach (var method in type.Methods)
        {
            // Add both tests and records the signature, so it has to run for each method looked at
            // here; the bases are searched only if the class itself has no clash.
            if ((method.IsVirtual || type.HasGenericParameters) && (!signatures.Add(Signature(method)) || IsTakenAbove(method)))
                breaches.Add(method, "differs from an overload only in script classes of one base", "give it another name");
        }
    }

    /// <summary>Whether a base of the scripts has such an overload: whoever overrides that one further down would override this one.</summary>
    private bool IsTakenAbove(MethodDefinition method)
    {
        // An override takes a slot that was already checked where it was opened.
        if (!method.IsNewSlot)
            return false;

        var signature = Signature(method);
        for (var above = ScriptModule.Own(method.DeclaringType.BaseType); above is not null; above = ScriptModule.Own(above.BaseType))
        {
            // A method with the very same parameters hides the one above and is no overload of it,
            // so it does not count.
            if (above.Methods.Any(other => other.IsVirtual && other.Name == method.Name && !HaveSameParameters(other, method) && Signature(other) == signature))
                return true;
        }

        return false;
    }

    private static bool HaveSameParameters(MethodDefinition one, MethodDefinition other) =>
        one.Parameters.Select(static parameter => parameter.ParameterType.FullName).SequenceEqual(other.Parameters.Select(static parameter => parameter.ParameterType.FullName));

    /// <summary>
    /// If A and B both derive from GameLabel, Show(A) and Show(B) get the same text here, because
    /// both parameters are written as the proxy class of GameLabel's adaptor.
    /// </summary>
    private string Signature(MethodDefinition method) =>
        $"{Proxied(method.ReturnType)} {method.Name}`{method.GenericParameters.Count}({string.Join(',', method.Parameters.Select(parameter => Proxied(parameter.ParameterType)))})";

    /// <summary>
    /// Works inwards through generics and arrays, so List&lt;A&gt; and List&lt;B&gt; also become
    /// equal when A and B share a base.
    /// </summary>
    private string Proxied(TypeReference type) => type switch
    {
        GenericInstanceType generic => $"{generic.ElementType.FullName}<{string.Join(',', generic.GenericArguments.Select(Proxied))}>",
        TypeSpecification outer => $"{outer.MetadataType} {Proxied(outer.ElementType)}",
        _ => module.AdaptorOf(type)?.AdaptorType.FullName ?? type.FullName,
    };

    private HashSet<string> Forwarded(Type proxy)
    {
        if (forwarded.TryGetValue(proxy, out var members))
            return members;

        // GetBaseDefinition answers another method only for an override. What the proxy adds or
        // implements for an interface, such as ScriptInstance, therefore stays out.
        var methods = proxy.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly);
        return forwarded[proxy] = [.. methods
            .Where(static method => method.GetBaseDefinition() != method)
            .Select(static method => $"{method.Name}/{method.GetParameters().Length}")];
    }
}
