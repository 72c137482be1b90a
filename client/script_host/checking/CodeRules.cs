/*
 * Goes through the instructions of a script method and adds to Breaches what would fail or mislead
 * when it runs against the client. Check sends each operand either to CheckType or to CheckUse;
 * the latter resolves the member in the client, then asks whether it may be used (CheckAccess) and
 * whether delegates can be passed to it (CheckCallbacks). Many rules follow from proxies: script
 * classes with the same base share one proxy class, so code that depends on the exact class gets a
 * wrong answer. The set of callbacks is gathered from all script methods on construction, so the
 * module's types must be loaded by then.
 */
using System.Reflection;
using Mono.Cecil;
using Mono.Cecil.Cil;

namespace BrixGame.ScriptHost;

/// <summary>What the scripts' methods may call, and which callbacks they may hand to the client.</summary>
internal sealed class CodeRules(ScriptModule module, TypeRules types, Breaches breaches)
{
    /// <summary>The delegate types that are made over script methods anywhere. For any other the client can only be given none.</summary>
    private readonly HashSet<string> callbacks = FindCallbacks(module);

    /// <summary>
    /// Answers of ScriptBindings for members met before, leaving out those asked for by the
    /// compiler's helper classes, whose answers can differ.
    /// </summary>
    private readonly Dictionary<MemberInfo, bool> permitted = [];

    /// <summary>
    /// The method must have a body.
    /// </summary>
    public void Check(MethodDefinition method)
    {
        foreach (var local in method.Body.Variables)
            types.Check(local.VariableType, method);

        foreach (var step in method.Body.Instructions)
        {
            // At most one of these branches applies to an instruction. The test for a type has to
            // precede that for a member, because a TypeReference is itself a MemberReference.
            if (step.OpCode.Code is Code.Calli or Code.Localloc or Code.Cpblk or Code.Initblk)
                breaches.Add(method, "is unsafe code", "do without pointers and stackalloc");
            else if (step.OpCode.Code is Code.Volatile)
                breaches.Add(method, "uses a volatile field", "do without: scripts run on one thread");
            else if (step.Operand is TypeReference type)
                CheckType(type, step, method);
            else if (step.Operand is MemberReference member)
                CheckUse(member, step, method);
        }

        if (module.Domain.RoutineAdaptor is null && ScriptModule.RoutineOf(method) is not null)
            breaches.Add(method, "is a routine, and routines have no adaptor", $"register {nameof(RoutineAdapter)}");
    }

    private static HashSet<string> FindCallbacks(ScriptModule module)
    {
        var found = new HashSet<string>();
        foreach (var method in module.Types.SelectMany(static type => type.Methods).Where(static method => method.HasBody))
        {
            foreach (var step in method.Body.Instructions)
            {
                // The operand is the delegate's constructor, so its declaring type is the delegate
                // type, with the type arguments in the full name: Action<int> and Action<string>
                // are separate entries.
                if (ScriptModule.MakesCallback(step))
                    found.Add(((MethodReference)step.Operand).DeclaringType.FullName);
            }
        }

        return found;
    }

    private void CheckType(TypeReference type, Instruction step, MethodDefinition place)
    {
        types.Check(type, place);
        // A list of A and a list of B are the same type at run time if A and B share a base, so
        // the test would succeed for both. A test for A itself is not caught here.
        if (step.OpCode.Code == Code.Isinst && HoldsProxies(type))
            breaches.Add(place, $"asks for {Breaches.Name(type)}, which cannot be told from that of another class with the same base", "ask its items");
        // The instruction between the two turns the class's token into its Type.
        if (step.OpCode.Code == Code.Ldtoken && module.HostBaseOf(type) is not null && !MakesObjectsOf(step.Next?.Next))
        {
            breaches.Add(place, $"passes typeof({Breaches.Name(type)}) on, which is not the class of its proxies",
                $"write it only as the argument of {nameof(HostRedirections.DoGameUIComponentMakeOther)} or as a list's {nameof(ReuseScrollList.ChildType)}");
        }
    }

    /// <summary>Whether a type is an array or a generic of classes that share that of their proxies.</summary>
    private bool HoldsProxies(TypeReference type) => type switch
    {
        GenericInstanceType generic => generic.GenericArguments.Any(part => module.HostBaseOf(part) is not null || HoldsProxies(part)),
        TypeSpecification { ElementType: var part } => module.HostBaseOf(part) is not null || HoldsProxies(part),
        _ => false,
    };

    /// <summary>Whether an instruction hands a class to one of the two places in the client that can make objects of the scripts.</summary>
    private bool MakesObjectsOf(Instruction? step) => step?.Operand is MemberReference member && module.Host.MemberOf(member) is { } host
        && (host.DeclaringType == typeof(HostRedirections) || host == typeof(ReuseScrollList).GetProperty(nameof(ReuseScrollList.ChildType))!.SetMethod);

    /// <summary>Only a list's items are made bare: the list asks for them and binds them itself.</summary>
    private void CheckConstruction(TypeReference type, MethodDefinition place)
    {
        // Bases that are no widgets pass, and so does ReuseScrollObject itself, though not a base
        // derived from it.
        if (module.HostBaseOf(type) is { } hostBase && hostBase.IsAssignableTo(typeof(GameUIComponent)) && hostBase != typeof(ReuseScrollObject))
            breaches.Add(place, $"makes the widget {Breaches.Name(type)} with \"new\", so that it has no object and no screen", "use Make, AddChild or EnsureSize");
    }

    private void CheckUse(MemberReference member, Instruction step, MethodDefinition place)
    {
        types.Check(member.DeclaringType, place);
        if (step.OpCode.Code == Code.Newobj)
            CheckConstruction(member.DeclaringType, place);
        if (member is GenericInstanceMethod generic)
            types.CheckArguments(generic, Misled(generic), place);
        // The accessors of arrays with several dimensions come from the runtime and have no
        // definition to look up. Members whose type the client does not know, such as the scripts'
        // own, need no check of access either.
        if (member.DeclaringType.IsArray || module.Host.TypeOf(member.DeclaringType) is not { } owner)
            return;

        if (module.Host.MemberOf(member) is not { } host)
        {
            breaches.Add(place, $"uses {Breaches.Name(member)}, which this client does not have", "build the scripts with this client");
            // Without the client's member there is nothing that the later checks could look at.
            return;
        }

        CheckAccess(member, host, step, place);
        if (HostMembers.IsOfGame(owner))
            CheckCallbacks(member, step, place);
    }

    /// <summary>The name of a generic method that would go wrong with the class of a proxy; none for the others.</summary>
    private string? Misled(GenericInstanceMethod method)
    {
        // A redirected method is replaced by one that is given the script's class, so it is not
        // misled.
        if (module.RedirectionOf(method) is not null)
            return null;

        var owner = module.Host.TypeOf(method.DeclaringType);
        if (owner is not null && HostMembers.IsOfGame(owner))
            return $"{Breaches.Name(method)} (it has no redirection)";

        var asksForClass = owner == typeof(Activator) || (owner == typeof(Enumerable) && method.Name is nameof(Enumerable.OfType) or nameof(Enumerable.Cast));
        return asksForClass || types.KnowsOnlyProxies(method.DeclaringType) ? Breaches.Name(method) : null;
    }

    private void CheckAccess(MemberReference member, MemberInfo host, Instruction step, MethodDefinition place)
    {
        // The first branch that fits decides, so a use gives at most one breach. A redirected
        // method that is called directly, and a call of the base's constructor without arguments,
        // thereby skip the checks of access and permission at the end.
        if (host is MethodInfo method && module.Domain.RedirectionOf(method) is not null)
        {
            if (step.OpCode.Code is not (Code.Call or Code.Callvirt))
                breaches.Add(place, $"makes a delegate of {Breaches.Name(member)}, which is redirected", "call it in a lambda");
        }
        else if (host is ConstructorInfo constructor && step.OpCode.Code == Code.Call && module.HostBaseOf(place.DeclaringType) == host.DeclaringType)
        {
            if (constructor.GetParameters().Length > 0)
                breaches.Add(place, $"calls a constructor of {host.DeclaringType!.Name} with arguments, while its proxy is made without", "set it up in the constructor's body");
        }
        else if (host is MethodInfo { Name: nameof(GetType), IsStatic: false })
        {
            breaches.Add(place, "calls GetType, which answers a proxy's class", "ask for a class with \"is\"");
        }
        else if (host is MethodInfo { Name: nameof(MemberwiseClone) } && IsWithinDerived(place, typeof(object)))
        {
            breaches.Add(place, "calls MemberwiseClone, whose copy shares all fields with its original", "copy them one by one");
        }
        else if (!IsAccessible(host, place))
        {
            breaches.Add(place, $"uses {Breaches.Name(member)}, which is not public", "do without it");
        }
        else if (!IsPermitted(host, place))
        {
            breaches.Add(place, $"uses {Breaches.Name(member)}, which is not for scripts", ScriptBindings.Advice(host));
        }
    }

    /// <summary>The runtime does not ask this of loaded scripts: they use what is protected from outside their proxies.</summary>
    private bool IsAccessible(MemberInfo member, MethodDefinition place)
    {
        var (isPublic, isProtected) = member switch
        {
            MethodBase method => (method.IsPublic, method.IsFamily || method.IsFamilyOrAssembly),
            FieldInfo field => (field.IsPublic, field.IsFamily || field.IsFamilyOrAssembly),
            _ => (false, false),
        };
        // Public members pass, private and internal ones do not, and protected ones of other
        // libraries pass too. Only a protected member of the game goes on to the check of the
        // calling class.
        if (isPublic || !isProtected || !HostMembers.IsOfGame(member.DeclaringType!))
            return isPublic || isProtected;

        return IsWithinDerived(place, member.DeclaringType!);
    }

    /// <summary>Whether the code belongs to a class whose base in the client is of that type.</summary>
    private bool IsWithinDerived(MethodDefinition place, Type hostBase)
    {
        // Climbs outwards because lambdas and iterators live in classes nested in the one that
        // wrote them.
        for (var type = place.DeclaringType; type is not null; type = type.DeclaringType)
        {
            if (module.HostBaseOf(type)?.IsAssignableTo(hostBase) == true)
                return true;
        }

        return false;
    }

    private bool IsPermitted(MemberInfo member, MethodDefinition place)
    {
        // Only the compiler can name a class with "<" at the start. One that is not nested is its
        // helper for spans and collections, so the answer is not kept: the same member may be
        // refused elsewhere.
        if (place.DeclaringType is { IsNested: false, Name: ['<', ..] })
            return ScriptBindings.Permits(member, isInCompilersHelper: true);

        if (!permitted.TryGetValue(member, out var isPermitted))
            permitted[member] = isPermitted = ScriptBindings.Permits(member, isInCompilersHelper: false);
        return isPermitted;
    }

    private void CheckCallbacks(MemberReference member, Instruction step, MethodDefinition place)
    {
        // Only storing into a field hands the client a delegate; reading one does not.
        if (member is FieldReference field && step.OpCode.Code is Code.Stfld or Code.Stsfld)
            CheckCallback(field.FieldType, member, place);
        if (member is not MethodReference method)
            return;

        foreach (var parameter in method.Parameters)
            CheckCallback(parameter.ParameterType, member, place);
    }

    private void CheckCallback(TypeReference declared, MemberReference receiver, MethodDefinition place)
    {
        // A delegate is a reference type, so value types need no further look.
        if (declared.IsPrimitive || declared.IsValueType)
            return;

        // A parameter of a generic class may be declared with a type parameter, while the set
        // holds the names used at the constructors; the type is therefore taken as the receiver
        // uses it.
        var type = ScriptModule.AsUsed(declared, receiver);
        // If no script method is ever turned into this delegate type, or if the domain has a maker
        // for it, nothing can go wrong here.
        if (!callbacks.Contains(type.FullName) || module.MakerOf(type) is not null)
            return;

        // Tells the writer which of two things is missing: a known delegate type names the shape
        // that it needs, any other has none at all.
        var lack = module.AsHostSees(type) is { } seen && module.Domain.DelegateManager.ShapeOf(seen) is { } shape
            ? $"whose converter lacks the shape {ScriptNames.OfType(shape)}"
            : "which has no shape or converter";
        breaches.Add(place, $"hands {Breaches.Name(receiver)} a {Breaches.Name(type)}, {lack}", "use a hook whose callback has one");
    }
}
