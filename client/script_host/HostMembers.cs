/*
 * Resolves references read with Mono.Cecil to reflection objects of the running process. TypeOf
 * loads the assembly that a reference names and looks the type up in it; MemberOf starts from the
 * declaring type and compares signatures through the IsSame overloads, which call TypeOf again for
 * the types inside them. Results are kept in three dictionaries, null ones too, so a failed search
 * is not repeated.
 */
using System.Reflection;
using Mono.Cecil;

namespace BrixGame.ScriptHost;

/// <summary>Finds in the running game the types and members that the scripts name.</summary>
internal sealed class HostMembers
{
    private const BindingFlags Declared = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    private readonly Dictionary<TypeReference, Type?> types = [];
    private readonly Dictionary<MemberReference, MemberInfo?> members = [];
    private readonly Dictionary<IMetadataScope, Assembly?> assemblies = [];

    /// <summary>Whether a type belongs to the client or the stage, not to the base library or the messages.</summary>
    public static bool IsOfGame(Type type) => type.Assembly == typeof(ScriptDomain).Assembly || type.Assembly == typeof(Stage.SceneObject).Assembly;

    /// <summary>
    /// Cecil puts a slash between a type and one nested in it, reflection a plus: Outer/Inner
    /// becomes Outer+Inner.
    /// </summary>
    public static string RuntimeName(TypeReference type) => type.FullName.Replace('/', '+');

    /// <summary>The type without its type arguments; none if the game has no such type, or it is one of the scripts.</summary>
    public Type? TypeOf(TypeReference type)
    {
        // This strips every layer, so List<int> becomes the open List and int[] becomes int. What
        // is a TypeDefinition after that is declared in the scripts themselves.
        type = type.GetElementType();
        if (type is TypeDefinition or GenericParameter)
            return null;

        if (!types.TryGetValue(type, out var found))
            types[type] = found = AssemblyOf(type.Scope)?.GetType(RuntimeName(type));
        return found;
    }

    /// <summary>The method or field without any type arguments; none if the game has no such member, or it is one of the scripts.</summary>
    public MemberInfo? MemberOf(MemberReference member)
    {
        if (member is GenericInstanceMethod generic)
            member = generic.ElementMethod;
        // An array has to stop here: TypeOf would reduce it to its element type, and the member
        // would be sought on the wrong type.
        if (member.IsDefinition || member.DeclaringType.IsArray)
            return null;

        if (!members.TryGetValue(member, out var found))
            members[member] = found = Search(member);
        return found;
    }

    private Assembly? AssemblyOf(IMetadataScope scope)
    {
        if (assemblies.TryGetValue(scope, out var assembly))
            return assembly;

        try
        {
            // Only the simple name is asked for, so the version in the reference plays no part. A
            // missing or unloadable file raises an IOException and is stored as null; an invalid
            // image raises another exception, which goes to the caller.
            return assemblies[scope] = Assembly.Load(new AssemblyName { Name = scope.Name });
        }
        catch (IOException)
        {
            return assemblies[scope] = null;
        }
    }

    private MemberInfo? Search(MemberReference member)
    {
        // A reference may name a derived type for an inherited member, so the search climbs. Each
        // level lists just its own members, which makes the nearest match win.
        for (var type = TypeOf(member.DeclaringType); type is not null; type = type.BaseType)
        {
            foreach (var candidate in type.GetMember(member.Name, MemberTypes.Method | MemberTypes.Constructor | MemberTypes.Field, Declared))
            {
                if (IsSame(member, candidate))
                    return candidate;
            }
        }

        return null;
    }

    private bool IsSame(MemberReference named, MemberInfo member) => (named, member) switch
    {
        (FieldReference field, FieldInfo host) => IsSame(field.FieldType, host.FieldType),
        (MethodReference method, MethodBase host) => IsSame(method, host),
        _ => false,
    };

    private bool IsSame(MethodReference named, MethodBase method)
    {
        var parameters = method.GetParameters();
        // HasThis equal to IsStatic means that one side is an instance method and the other is
        // not. Generic arguments are asked for just on generic methods, as constructors do not
        // support the call.
        if (parameters.Length != named.Parameters.Count || named.HasThis == method.IsStatic
            || named.GenericParameters.Count != (method.IsGenericMethod ? method.GetGenericArguments().Length : 0))
            return false;

        for (var i = 0; i < parameters.Length; i++)
        {
            if (!IsSame(named.Parameters[i].ParameterType, parameters[i].ParameterType))
                return false;
        }

        // Conversion operators can differ in their result alone, so it is compared too. A
        // constructor has none to compare.
        return method is not MethodInfo { ReturnType: var result } || IsSame(named.ReturnType, result);
    }

    /// <summary>
    /// The order of the cases matters: modified and generic types are TypeSpecifications as well
    /// and must be caught before that case. Type parameters match by position and owner, since
    /// their names may differ. A reference to List&lt;int&gt;[] is peeled from outside in: by-ref,
    /// array, generic type, then int. In the last case an unresolved type is null and matches
    /// nothing.
    /// </summary>
    private bool IsSame(TypeReference named, Type type) => named switch
    {
        IModifierType modified => IsSame(modified.ElementType, type),
        GenericParameter parameter =>
            type.IsGenericParameter && type.GenericParameterPosition == parameter.Position && type.IsGenericMethodParameter == (parameter.Type == GenericParameterType.Method),
        GenericInstanceType generic => type.IsGenericType && type.GetGenericTypeDefinition() == TypeOf(generic) && HaveSameArguments(generic, type),
        TypeSpecification outer =>
            type.HasElementType
                && type.IsArray == outer.IsArray
                && type.IsByRef == outer.IsByReference
                && IsSame(outer.ElementType, type.GetElementType()!),
        _ => TypeOf(named) == type,
    };

    private bool HaveSameArguments(GenericInstanceType named, Type type)
    {
        // The definitions have been found equal by now, so both sides have the same number of
        // arguments.
        var arguments = type.GetGenericArguments();
        for (var i = 0; i < arguments.Length; i++)
        {
            if (!IsSame(named.GenericArguments[i], arguments[i]))
                return false;
        }

        return true;
    }
}
