using Mono.Cecil;

namespace BrixGame.ScriptHost;

/// <summary>Puts the class of its proxy wherever a script class with a base of the client is the type of something.</summary>
internal sealed class ProxyTypes(ScriptModule module, ScriptLinks links)
{
    /// <summary>Type arguments are changed where they stand: all who share the reference get them.</summary>
    public TypeReference Map(TypeReference type)
    {
        switch (type)
        {
            case TypeDefinition:
                return module.AdaptorOf(type) is { } adaptor ? links.Type(adaptor.AdaptorType) : type;
            case GenericInstanceType generic:
                MapArguments(generic);
                return generic;
            case TypeSpecification:
                return ScriptModule.WithElement(type, Map);
            default:
                return type;
        }
    }

    public void Map(FieldReference field)
    {
        MapOwner(field);
        field.FieldType = Map(field.FieldType);
    }

    public void Map(MethodReference method)
    {
        if (method is GenericInstanceMethod generic)
        {
            MapArguments(generic);
            method = generic.ElementMethod;
        }

        MapOwner(method);
        method.ReturnType = Map(method.ReturnType);
        foreach (var parameter in method.Parameters)
            parameter.ParameterType = Map(parameter.ParameterType);
    }

    public void MapConstraints(IGenericParameterProvider generic)
    {
        if (!generic.HasGenericParameters)
            return;

        foreach (var constraint in generic.GenericParameters.SelectMany(static parameter => parameter.Constraints))
            constraint.ConstraintType = Map(constraint.ConstraintType);
    }

    // The members of a script class stay its own; only a list or an array of it becomes one of proxies.
    private void MapOwner(MemberReference member)
    {
        if (member.DeclaringType is TypeSpecification owner)
            member.DeclaringType = Map(owner);
    }

    private void MapArguments(IGenericInstance generic)
    {
        for (var i = 0; i < generic.GenericArguments.Count; i++)
            generic.GenericArguments[i] = Map(generic.GenericArguments[i]);
    }
}
