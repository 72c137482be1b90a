using System.Runtime.CompilerServices;
using Mono.Cecil;

namespace BrixGame.ScriptHost;

/// <summary>Rewrites scripts that have passed the checker, so that none of their classes derives from one of the client.</summary>
/// <remarks>
/// One idea: afterwards a reference to a script class with a base of the client is always its proxy, in every signature, local
/// and type argument. So upcasts, comparisons, arrays and collections stay right, and each instruction is rewritten by itself.
/// </remarks>
internal sealed class ScriptRewriter
{
    private readonly ScriptModule module;
    private readonly ScriptLinks links;
    private readonly ProxyTypes proxies;

    /// <summary>The classes that get <see cref="ScriptObject"/> for their base.</summary>
    private readonly HashSet<TypeDefinition> rebased = [];

    private ScriptRewriter(ScriptModule module)
    {
        this.module = module;
        links = new ScriptLinks(module.Definition);
        proxies = new ProxyTypes(module, links);
    }

    public static ScriptLinks Rewrite(ScriptModule module)
    {
        var rewriter = new ScriptRewriter(module);
        rewriter.FindRebased();
        rewriter.KeepWidgetClasses();
        // The code comes before the declarations: it is read by the bases as they were written.
        rewriter.RewriteCode();
        foreach (var type in module.Types)
            rewriter.RewriteDeclarations(type);
        rewriter.OpenClient();
        return rewriter.links;
    }

    private void FindRebased()
    {
        foreach (var type in module.Types)
        {
            if (ScriptModule.Own(type.BaseType) is null && (module.HostBaseOf(type) is not null || ScriptModule.IsPlainClass(type)))
                rebased.Add(type);
            foreach (var method in type.Methods)
            {
                if (ScriptModule.RoutineOf(method) is { } routine)
                    rebased.Add(routine);
            }
        }
    }

    /// <summary>The client makes the widget of a marked field by the field's type, which is about to become that of the proxy.</summary>
    private void KeepWidgetClasses()
    {
        foreach (var field in module.Types.SelectMany(static type => type.Fields))
        {
            if (module.HostBaseOf(field.FieldType) is not null && field.CustomAttributes.Any(static mark => mark.AttributeType.Name == nameof(UIControllerAttribute)))
                field.CustomAttributes.Add(Mark(typeof(ScriptClassAttribute), field.FieldType));
        }
    }

    private void RewriteCode()
    {
        foreach (var type in module.Types)
        {
            foreach (var method in type.Methods)
            {
                if (method.HasBody)
                    new MethodRewriter(method, rebased.Contains(type), module, links, proxies).Rewrite();
            }
        }
    }

    private void RewriteDeclarations(TypeDefinition type)
    {
        if (rebased.Contains(type))
            type.BaseType = links.Type(typeof(ScriptObject));
        else if (type.BaseType is GenericInstanceType above)
            proxies.Map(above);

        proxies.MapConstraints(type);
        foreach (var face in type.Interfaces)
            proxies.Map(face.InterfaceType);
        foreach (var field in type.Fields)
            proxies.Map(field);
        foreach (var method in type.Methods)
            RewriteSignature(method);

        DropUnused(type);
    }

    /// <summary>Only reflection would ask for these. A constant of the client's enumerations would have the whole client read.</summary>
    private static void DropUnused(TypeDefinition type)
    {
        // Their methods stay.
        type.Properties.Clear();
        type.Events.Clear();
        foreach (var constant in type.IsEnum ? [] : type.Fields.Where(static field => field.IsLiteral).ToArray())
            type.Fields.Remove(constant);
        foreach (var parameter in type.Methods.SelectMany(static method => method.Parameters))
            (parameter.HasDefault, parameter.HasConstant) = (false, false);
    }

    private void RewriteSignature(MethodDefinition method)
    {
        proxies.Map(method);
        proxies.MapConstraints(method);
        foreach (var overridden in method.Overrides.ToArray())
        {
            // An override with a narrower result names the client's method, which is not above it any more.
            if (module.HostBaseOf(method.DeclaringType) is not null && ScriptModule.Own(overridden.DeclaringType) is null)
                method.Overrides.Remove(overridden);
            else
                proxies.Map(overridden);
        }
    }

    /// <summary>Scripts call their bases' protected members on the proxy, from outside.</summary>
    private void OpenClient() =>
        module.Definition.Assembly.CustomAttributes.Add(Mark(typeof(IgnoresAccessChecksToAttribute), typeof(ScriptDomain).Assembly.GetName().Name!));

    private CustomAttribute Mark(Type attribute, object argument)
    {
        var constructor = links.Method(attribute.GetConstructors()[0]);
        return new CustomAttribute(constructor) { ConstructorArguments = { new CustomAttributeArgument(constructor.Parameters[0].ParameterType, argument) } };
    }
}
