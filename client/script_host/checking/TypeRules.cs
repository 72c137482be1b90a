using Mono.Cecil;

namespace BrixGame.ScriptHost;

/// <summary>Which types scripts may name, and where a class with a base of the client may be a type argument.</summary>
internal sealed class TypeRules(ScriptModule module, Breaches breaches)
{
    /// <summary>Checks the types of a class's base, fields and signatures.</summary>
    public void CheckDeclarations(TypeDefinition type)
    {
        if (type.BaseType is { } above)
            Check(above, type);
        foreach (var face in type.Interfaces)
            Check(face.InterfaceType, type);
        foreach (var field in type.Fields)
            Check(field.FieldType, field);
        foreach (var method in type.Methods)
        {
            if (method.IsPInvokeImpl)
                breaches.Add(method, "is native code", "leave that to the client");
            Check(method.ReturnType, method);
            foreach (var parameter in method.Parameters)
                Check(parameter.ParameterType, method);
        }
    }

    public void Check(TypeReference type, IMemberDefinition place)
    {
        switch (type)
        {
            case PointerType or FunctionPointerType or PinnedType:
                breaches.Add(place, "is unsafe code", "do without pointers");
                break;
            case GenericInstanceType generic:
                Check(generic.ElementType, place);
                CheckArguments(generic, KnowsOnlyProxies(generic.ElementType) ? Breaches.Name(generic.ElementType) : null, place);
                break;
            case TypeSpecification outer:
                Check(outer.ElementType, place);
                break;
            case not (TypeDefinition or GenericParameter) when module.Host.TypeOf(type) is not { IsVisible: true }:
                breaches.Add(place, $"names {type.FullName}, which this client does not offer", "build the scripts with this client");
                break;
        }
    }

    /// <param name="misled">What would take the class of the proxies for that of the scripts; none if that does no harm.</param>
    public void CheckArguments(IGenericInstance generic, string? misled, IMemberDefinition place)
    {
        foreach (var argument in generic.GenericArguments)
        {
            Check(argument, place);
            if (misled is not null && module.HostBaseOf(argument) is not null)
                breaches.Add(
                    place,
                    $"{Breaches.Name(argument)} is a type argument of {misled}, which would get its proxy's class",
                    "name its base there, and ask for the class with \"is\"");
        }
    }

    /// <summary>Whether the generic code of a type might make objects of its type arguments or test for them. Delegates and collections do not.</summary>
    public bool KnowsOnlyProxies(TypeReference type) => ScriptModule.Own(type) is { } own
        ? !ScriptModule.IsCompilerMade(own) && own.BaseType?.Name != nameof(MulticastDelegate)
        : module.Host.TypeOf(type) is { } host && HostMembers.IsOfGame(host);
}
