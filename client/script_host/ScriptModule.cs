using System.Runtime.CompilerServices;
using Mono.Cecil;
using Mono.Cecil.Cil;

namespace BrixGame.ScriptHost;

/// <summary>The scripts as they were compiled, and what the registrations mean for their classes and calls.</summary>
internal sealed class ScriptModule : IDisposable
{
    private readonly Dictionary<TypeDefinition, Type?> hostBases = [];

    public ScriptModule(byte[] assembly, ScriptDomain domain)
    {
        Domain = domain;
        Definition = ModuleDefinition.ReadModule(new MemoryStream(assembly));
        Types = [.. Definition.GetTypes()];
        // Taken now: the rewriting gives the classes another base.
        foreach (var type in Types)
            hostBases[type] = FirstForeignBase(type) is { } foreign && Host.TypeOf(foreign) is { } host && HostMembers.IsOfGame(host) ? host : null;
    }

    public ScriptDomain Domain { get; }

    public ModuleDefinition Definition { get; }

    public HostMembers Host { get; } = new();

    /// <summary>All of them, also those within others and those that the compiler has made.</summary>
    public IReadOnlyList<TypeDefinition> Types { get; }

    /// <summary>The scripts' own type that is meant, whatever its type arguments; none for one of somebody else.</summary>
    public static TypeDefinition? Own(TypeReference? type) => (type is GenericInstanceType generic ? generic.ElementType : type) as TypeDefinition;

    public static bool IsCompilerMade(TypeDefinition type) => type.Name.StartsWith('<') || (type.DeclaringType is { } outer && IsCompilerMade(outer));

    /// <summary>Whether a type is that of a routine, not that of an iterator over things of one kind.</summary>
    public static bool IsRoutine(TypeReference type) =>
        type.Name.StartsWith("IEnumerator", StringComparison.Ordinal)
        && type.FullName is "System.Collections.IEnumerator" or "System.Collections.Generic.IEnumerator`1<System.Object>";

    /// <summary>The class that the compiler has made of an iterator that is a routine; none for every other method.</summary>
    public static TypeDefinition? RoutineOf(MethodDefinition method) => IsRoutine(method.ReturnType) && Yields(method)
        ? method.Body.Instructions.Select(static step => Own((step.Operand as MethodReference)?.DeclaringType)).FirstOrDefault(IsIterator)
        : null;

    /// <summary>Whether an instruction makes a delegate over a method of the scripts.</summary>
    public static bool MakesCallback(Instruction step) =>
        step is { OpCode.Code: Code.Newobj, Previous: { OpCode.Code: Code.Ldftn or Code.Ldvirtftn, Operand: MethodReference method } } && Own(method.DeclaringType) is not null;

    /// <summary>A type in the signature of a member, with the type arguments that it has where the member is used.</summary>
    public static TypeReference AsUsed(TypeReference type, MemberReference use)
    {
        switch (type)
        {
            case GenericParameter { Type: GenericParameterType.Method } parameter when use is GenericInstanceMethod method:
                return method.GenericArguments[parameter.Position];
            case GenericParameter { Type: GenericParameterType.Type } parameter when use.DeclaringType is GenericInstanceType owner:
                return owner.GenericArguments[parameter.Position];
            case GenericInstanceType generic:
                var closed = new GenericInstanceType(generic.ElementType);
                foreach (var argument in generic.GenericArguments)
                    closed.GenericArguments.Add(AsUsed(argument, use));
                return closed;
            default:
                return WithElement(type, element => AsUsed(element, use));
        }
    }

    /// <summary>An array, a reference or a modified type with another type within it; any other type as it is.</summary>
    public static TypeReference WithElement(TypeReference type, Func<TypeReference, TypeReference> change)
    {
        if (type is not TypeSpecification outer || change(outer.ElementType) is var element && element == outer.ElementType)
            return type;

        return type switch
        {
            ArrayType array => new ArrayType(element, array.Rank),
            ByReferenceType => new ByReferenceType(element),
            RequiredModifierType modified => new RequiredModifierType(modified.ModifierType, element),
            OptionalModifierType modified => new OptionalModifierType(modified.ModifierType, element),
            _ => type,
        };
    }

    /// <summary>The class of the game from which a script class derives, at whatever distance; none for every other type.</summary>
    public Type? HostBaseOf(TypeReference type) => Own(type) is { } own ? hostBases.GetValueOrDefault(own) : null;

    public CrossBindingAdaptor? AdaptorOf(TypeReference type) => HostBaseOf(type) is { } hostBase ? Domain.AdaptorFor(hostBase) : null;

    public Redirection? RedirectionOf(MethodReference method) =>
        Host.MemberOf(method) is System.Reflection.MethodInfo host ? Domain.RedirectionOf(host) : null;

    /// <summary>What makes the scripts' callbacks of a delegate type; none if they stay plain.</summary>
    public Registration? MakerOf(TypeReference delegateType) => AsHostSees(delegateType) is { } type ? Domain.DelegateManager.Find(type) : null;

    /// <summary>A delegate type in the words of the shapes; none if it has a type within it of which these cannot speak.</summary>
    public Type? AsHostSees(TypeReference type)
    {
        if (Own(type) is { } own)
            return AdaptorOf(own)?.AdaptorType ?? (IsPlainClass(own) ? typeof(ScriptObject) : null);
        if (type is ArrayType { IsVector: true } array)
            return AsHostSees(array.ElementType)?.MakeArrayType();
        if (type is not GenericInstanceType generic)
            return type is TypeSpecification or GenericParameter ? null : Host.TypeOf(type);

        var arguments = generic.GenericArguments.Select(AsHostSees).OfType<Type>().ToArray();
        try
        {
            return arguments.Length == generic.GenericArguments.Count ? Host.TypeOf(generic)?.MakeGenericType(arguments) : null;
        }
        catch (ArgumentException)
        {
            // The type asks more of its argument than that it is a script object.
            return null;
        }
    }

    /// <summary>Whether a class is written by hand, has objects, and derives from nothing but classes of the scripts.</summary>
    public static bool IsPlainClass(TypeDefinition type) =>
        !IsCompilerMade(type) && type is not { IsAbstract: true, IsSealed: true } && FirstForeignBase(type)?.FullName is "System.Object" or "BrixGame.ScriptHost.ScriptObject";

    public MemoryStream Write()
    {
        var image = new MemoryStream();
        Definition.Write(image);
        image.Position = 0;
        return image;
    }

    public void Dispose() => Definition.Dispose();

    // The compiler's own sequences hand out enumerators too, but those are no routines.
    private static bool Yields(MethodDefinition method) =>
        method.CustomAttributes.Any(static mark => mark.AttributeType.Name == nameof(IteratorStateMachineAttribute));

    private static bool IsIterator(TypeDefinition? type) => type is not null && IsCompilerMade(type) && type.Interfaces.Any(static face => IsRoutine(face.InterfaceType));

    private static TypeReference? FirstForeignBase(TypeDefinition type) => Own(type.BaseType) is { } above ? FirstForeignBase(above) : type.BaseType;
}
